// Clips for a bound camera or animator. Their changes remain after the clip; at the end of the cut-scene they are
// reverted or kept, depending on the level state. If several clips changed the same value, the latest one decides.
//
//     {"CameraTrack": {"name": "Eye", "clips": [{"duration": 5, "asset":
//         {"SetCameraEnableClip": {"template": {"enableCamera": true, "levelState": "Revert"}}}}]}}
//
// A cut-scene can also move the map's camera. That goes where a `ControlTrack` shows an object like
//
//     {"name": "View", "active": false, "position": [20, 14, 20], "components": {"VirtualCamera": {"priority": 50}}}
#pragma once

#include "client/cutscene/TimelineDefine.h"
#include "engine/animation/Animator.h"
#include "engine/core/FieldClaim.h"
#include "engine/render/Camera.h"
#include "engine/sequencer/ClipBehaviour.h"

namespace client {

class AnimatorSetCullingModeBehaviour : public ClipBehaviour {
public:
    int cullingMode = 0;  // 0: always animates, 1: only updates bones while invisible, 2: stops while invisible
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

// Adds a VirtualCamera with the lens settings of the bound camera to its object, so that the view can blend to it. It
// remains after the cut-scene.
class AddCineVirtualCameraBehaviour : public ClipBehaviour {
public:
    int priority = 100;
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(AddCineVirtualCameraBehaviour, (ClipBehaviour), (priority), (), ())
};

void RegisterCameraClips();

}  // namespace client
