// Plays clips by name, without a controller: for doors, mills and stage sets.
//
//     animation.Play("open");            // stops the others
//     animation.Rewind("open");
//     if (!animation.IsPlaying()) ...
//
// An empty name means the component's own clip. Clips advance in game time, together with the animators, and send their
// events in the same way.
#pragma once

#include "engine/animation/ClipPose.h"
#include "engine/core/Component.h"

namespace engine {

class Animation : public Component {
public:
    Strong<AnimationClip> clip;
    std::vector<Strong<AnimationClip>> clips;
    bool playAutomatically = true;
    float speed = 1;  // negative: plays backward

    // Plays this clip instead of the current one, from its beginning; a clip that is playing already just goes on.
    // Returns false if there is no such clip.
    bool Play(const std::string& name = {});
    void Stop(const std::string& name = {});  // also rewinds the clip; without a name: stops the clip that is playing
    void Rewind(const std::string& name = {});
    bool IsPlaying(const std::string& name = {}) const;  // without a name: whether any clip is playing
    AnimationClip* Find(const std::string& name) const;
    // Poses the object now if its clip hasn't begun yet, like Animator::PoseIfNew.
    void PoseIfNew();

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(Animation, (Component), (clip, clips, playAutomatically, speed, Play, Stop, Rewind, IsPlaying),
                         (), ())

private:
    friend class Animator;
    // Advances the clips of all enabled Animation components. `onlyNew`: only those that haven't begun yet.
    static void Advance(float seconds, bool onlyNew = false);
    void Step(float seconds);

    Strong<AnimationClip> playing_;
    // playback position of each clip, in clip lengths; a clip that isn't listed begins anew
    std::unordered_map<AnimationClip*, double> times_;
    ClipPose pose_;
    Strong<AnimationClip> posed_;  // the clip that `pose_` was last prepared for
};

}  // namespace engine
