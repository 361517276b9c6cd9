// Plays clips by name, without a controller: doors, mills, stage sets.
//
//     animation.Play("open");            // stops the others
//     animation.Rewind("open");
//     if (!animation.IsPlaying()) ...
//
// No name means the object's own clip. Runs beside the animators, on game time, with the same events.
#pragma once

#include "engine/animation/ClipPose.h"
#include "engine/core/Component.h"

namespace engine {

class Animation : public Component {
public:
    Strong<AnimationClip> clip;
    std::vector<Strong<AnimationClip>> clips;
    bool playAutomatically = true;
    float speed = 1;  // below 0: from its end to its start

    // Goes on where the clip stands; one that ended begins anew. False when there is no such clip.
    bool Play(const std::string& name = {});
    void Stop(const std::string& name = {});  // and back to its start; no name: whatever plays
    void Rewind(const std::string& name = {});
    bool IsPlaying(const std::string& name = {}) const;  // no name: anything
    AnimationClip* Find(const std::string& name) const;

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(Animation, (Component), (clip, clips, playAutomatically, speed, Play, Stop, Rewind, IsPlaying),
                         (), ())

private:
    friend class Animator;
    static void Advance(float seconds);  // all that play
    void Step(float seconds);

    Strong<AnimationClip> playing_;
    std::unordered_map<AnimationClip*, double> times_;  // in lengths, by clip; none: at its start
    ClipPose pose_;
    Strong<AnimationClip> posed_;  // whose bones it knows
};

}  // namespace engine
