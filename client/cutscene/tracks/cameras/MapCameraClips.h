// Clips for the camera through which the player sees the map: they call it, switch it, hand it to others, and lead the
// view back to it.
//
//     {"MapCameraTrack": {"name": "Map", "clips": [
//         {"duration": 8, "asset": {"SetMapCameraEnableClip": {}}},
//         {"start": 8, "duration": 1, "asset": {"BlendFromCameraClip":
//             {"template": {"target": {"name": "eye"}, "duration": 1, "isMustExecute": true}}}}]}}
#pragma once

#include "client/cutscene/TimelineDefine.h"
#include "client/cutscene/tracks/calls/ComponentCallClips.h"
#include "client/frame/contracts/IMapCamera.h"
#include "engine/sequencer/Director.h"
#include "engine/tween/Ease.h"

namespace client {

// Any operation that the camera's class describes.
class MapCameraBehaviour : public ReflectionMethodBaseBehaviour {
public:
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(MapCameraBehaviour, (ReflectionMethodBaseBehaviour), (), (), ())
};

class GetMapCameraToVariableBehaviour : public ClipBehaviour {
public:
    bool executeOnAwake = false;  // while the play is built, not when the clip begins
    std::string variable;

    void OnCreate(ClipNode& node, const CutSceneFrame&, Object*) override {
        if (executeOnAwake) Store(node);
    }
    void OnEnter(ClipNode& node, const CutSceneFrame&, Object*) override {
        if (!executeOnAwake) Store(node);
    }
    BOOST_DESCRIBE_CLASS(GetMapCameraToVariableBehaviour, (ClipBehaviour), (executeOnAwake, variable), (), ())

protected:
    virtual Object* Wanted(IMapCamera& camera) const { return camera.targetCamera(); }

private:
    void Store(ClipNode& node) const;
};

// Its default virtual camera, if it has any.
class GetMapVirtualCameraToVariableBehaviour : public GetMapCameraToVariableBehaviour {
    Object* Wanted(IMapCamera& camera) const override;
    BOOST_DESCRIBE_CLASS(GetMapVirtualCameraToVariableBehaviour, (GetMapCameraToVariableBehaviour), (), (), ())
};

// Asks the camera's list of states, which decides whether it is on; until the end of the cut-scene, whatever the level
// state. All clips of a cut-scene have one voice there.
class SetMapCameraEnableBehaviour : public ClipBehaviour {
public:
    bool enableCamera = false;
    LevelState levelState = LevelState::LeaveAsIs;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(SetMapCameraEnableBehaviour, (ClipBehaviour), (enableCamera, levelState), (), ())

private:
    Ref<IMapCamera> m_MapCamera;  // that it has asked
    int owner_ = 0;
};

class BlendFromCameraBehaviour : public ClipBehaviour {
public:
    ExposedReference<Camera> target;  // where the view comes from
    float duration = 1;               // seconds; 0: at once
    Ease ease = Ease::OutQuad;
    bool executeEveryFrame = false;
    bool isMustExecute = false;  // at the end of the cut-scene, when it was jumped over

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(BlendFromCameraBehaviour, (ClipBehaviour),
                         (target, duration, ease, executeEveryFrame, isMustExecute), (), ())

private:
    void Blend() const;
    Ref<Camera> m_Camera;
    bool m_IsExecuted = false;
};

}  // namespace client
