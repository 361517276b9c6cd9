// Plays a single clip on top of the model's animator controller and then blends back.
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"

namespace client {

struct PlayableAnimationClip {
    int stateID = 0;
    Strong<AnimationClip> animationClip;
    // how fast the model returns to its normal animation after the clip: 1 takes a second, 2 half a second
    float blendScale = 1;
    BOOST_DESCRIBE_CLASS(PlayableAnimationClip, (), (stateID, animationClip, blendScale), (), ())
};

class ActorAnimPlayableBriskBehaviour : public Component {
public:
    std::vector<PlayableAnimationClip> playableAnimationClip;

    // Plays the clip from its start. Returns false if the id is unknown; the current clip continues then.
    bool PlayPlayableGraph(int stateID);

    void Update() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(ActorAnimPlayableBriskBehaviour, (Component), (playableAnimationClip, PlayPlayableGraph), (),
                         ())

private:
    void Weigh(float weight);

    std::optional<PlayableAnimationClip> m_CurrentPlayableAnimationClip;
    float m_CurrentPlayTime = 0;
    // progress of the blend from the ended clip back to the animator's own animation, from 0 to 1
    float m_CurrentBlendTime = 0;
};

// The camera for a creature's entrance animation. The code that plays the entrance switches it on and off.
class ActorEntryAnimationSettings : public Component {
public:
    Ref<SceneObject> SpawnCamera;  // the rig, with the camera below it
    Ref<SceneObject> SpawnNameUI;

    // Switches the camera for the entrance on or off. Returns false if there is no camera.
    bool EnableSpawnCamera(bool flag);
    void Awake() override { EnableSpawnCamera(false); }

    BOOST_DESCRIBE_CLASS(ActorEntryAnimationSettings, (Component), (SpawnCamera, SpawnNameUI, EnableSpawnCamera), (),
                         ())
};

}  // namespace client
