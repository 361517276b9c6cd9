// Plays one clip over all that the model's controller does, then glides back to it.
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"

namespace client {

struct PlayableAnimationClip {
    int stateID = 0;
    Strong<AnimationClip> animationClip;
    float blendScale = 1;  // of the way back, in a second
    BOOST_DESCRIBE_CLASS(PlayableAnimationClip, (), (stateID, animationClip, blendScale), (), ())
};

class ActorAnimPlayableBriskBehaviour : public Component {
public:
    std::vector<PlayableAnimationClip> playableAnimationClip;

    // From its start, also when it plays already. False for an unknown id; what plays goes on then.
    bool PlayPlayableGraph(int stateID);

    void Update() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(ActorAnimPlayableBriskBehaviour, (Component), (playableAnimationClip, PlayPlayableGraph), (),
                         ())

private:
    void Weigh(float weight);

    std::optional<PlayableAnimationClip> m_CurrentPlayableAnimationClip;
    float m_CurrentPlayTime = 0;
    float m_CurrentBlendTime = 0;  // 1: all the way back
};

// A creature's appearance has its own camera; who stages the appearance switches it.
class ActorEntryAnimationSettings : public Component {
public:
    Ref<SceneObject> SpawnCamera;  // the rig; the camera stands below it
    Ref<SceneObject> SpawnNameUI;

    // False when it has none.
    bool EnableSpawnCamera(bool flag);
    void Awake() override { EnableSpawnCamera(false); }

    BOOST_DESCRIBE_CLASS(ActorEntryAnimationSettings, (Component), (SpawnCamera, SpawnNameUI, EnableSpawnCamera), (),
                         ())
};

}  // namespace client
