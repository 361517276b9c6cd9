// Clips for the map's camera: they call its operations, enable or disable it, store it in variables, and blend the view
// back to it.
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

// Calls the operation `methodName` of the map's camera.
class MapCameraBehaviour : public ReflectionMethodBaseBehaviour {
public:
    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(MapCameraBehaviour, (ReflectionMethodBaseBehaviour), (), (), ())
};

class GetMapCameraToVariableBehaviour : public ClipBehaviour {
public:
    bool executeOnAwake = false;  // acts when the cut-scene is built, not when the clip begins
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

// Stores the map camera's default virtual camera in the variable, if there is one.
class GetMapVirtualCameraToVariableBehaviour : public GetMapCameraToVariableBehaviour {
    Object* Wanted(IMapCamera& camera) const override;
    BOOST_DESCRIBE_CLASS(GetMapVirtualCameraToVariableBehaviour, (GetMapCameraToVariableBehaviour), (), (), ())
};

// Enables or disables the map's camera until the end of the cut-scene, by a state in its CameraStateModule. All clips
// of a cut-scene share this state. `levelState` has no effect.
class SetMapCameraEnableBehaviour : public ClipBehaviour {
public:
    bool enableCamera = false;
    LevelState levelState = LevelState::LeaveAsIs;

    void OnEnter(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void EachFrame(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    void OnDestroy(ClipNode& node, const CutSceneFrame& frame, Object* bound) override;
    BOOST_DESCRIBE_CLASS(SetMapCameraEnableBehaviour, (ClipBehaviour), (enableCamera, levelState), (), ())

private:
    Ref<IMapCamera> m_MapCamera;  // the camera to which the state was pushed
    int owner_ = 0;
};

class BlendFromCameraBehaviour : public ClipBehaviour {
public:
    ExposedReference<Camera> target;  // the camera from which the view blends back
    float duration = 1;               // seconds; 0: immediately
    Ease ease = Ease::OutQuad;
    bool executeEveryFrame = false;
    bool isMustExecute = false;  // blends at the end of the cut-scene if the clip was skipped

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
