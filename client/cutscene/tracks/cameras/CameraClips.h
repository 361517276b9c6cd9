// Clips for a bound camera or animator. What they change stays when they are over; the end of the cut-scene gives it
// back as far as their level state says. Of several the one that acted last decides what is left.
//
//     {"CameraTrack": {"name": "Eye", "clips": [{"duration": 5, "asset":
//         {"SetCameraEnableClip": {"template": {"enableCamera": true, "levelState": "Revert"}}}}]}}
#pragma once

#include "client/cutscene/TimelineDefine.h"
#include "engine/animation/Animator.h"
#include "engine/core/FieldClaim.h"
#include "engine/render/Camera.h"
#include "engine/sequencer/ClipBehaviour.h"

namespace client {

class AnimatorSetCullingModeBehaviour : public ClipBehaviour {
public:
    int cullingMode = 0;  // 0 always moves, 1 moves only its bones, 2 rests while nobody sees it
    bool isRevertOnEnd = false;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(AnimatorSetCullingModeBehaviour, (ClipBehaviour), (cullingMode, isRevertOnEnd), (), ())

private:
    FieldClaim<&Animator::cullingMode> mode_;
};

class SetCameraEnableClipBehaviour : public ClipBehaviour {
public:
    bool enableCamera = false;
    LevelState levelState = LevelState::LeaveAsIs;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(SetCameraEnableClipBehaviour, (ClipBehaviour), (enableCamera, levelState), (), ())

private:
    Claim<bool> switched_;
};

class SetCameraParameterBehaviour : public ClipBehaviour {
public:
    float depth = 100;
    LevelState levelState = LevelState::LeaveAsIs;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(SetCameraParameterBehaviour, (ClipBehaviour), (depth, levelState), (), ())

private:
    FieldClaim<&Camera::depth> depth_;
};

// Makes a camera one that others can blend with. It stays one.
class AddCineVirtualCameraBehaviour : public ClipBehaviour {
public:
    int priority = 100;
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(AddCineVirtualCameraBehaviour, (ClipBehaviour), (priority), (), ())
};

void RegisterCameraClips();

}  // namespace client
