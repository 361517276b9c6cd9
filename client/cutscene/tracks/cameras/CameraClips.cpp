#include "client/cutscene/tracks/cameras/CameraClips.h"

#include "client/cutscene/tracks/PlainTracks.h"
#include "client/cutscene/tracks/cameras/FogControl.h"
#include "client/cutscene/tracks/cameras/MapCameraClips.h"
#include "client/cutscene/tracks/cameras/TimeScale.h"
#include "engine/render/rig/CameraRig.h"

namespace client {

void AnimatorSetCullingModeBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) {
    if (auto* animator = PartOf<Animator>(bound)) mode_.Set(*animator, cullingMode);
}
void AnimatorSetCullingModeBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    isRevertOnEnd ? mode_.End() : mode_.Leave();
}

void SetCameraEnableClipBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) {
    m_Camera = PartOf<Camera>(bound);
}
void SetCameraEnableClipBehaviour::EachFrame(ClipNode&, const CutSceneFrame&, Object*) {
    if (m_Camera) ClaimSwitch(switched_, *m_Camera, enableCamera);
}
void SetCameraEnableClipBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    if (const auto after = SwitchAfter(enableCamera, levelState); after && m_Camera) m_Camera->SetEnabled(*after);
    switched_.End();
}

void SetCameraParameterBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) {
    if (auto* camera = PartOf<Camera>(bound)) depth_.Set(*camera, depth);
}
void SetCameraParameterBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    levelState == LevelState::Revert ? depth_.End() : depth_.Leave();
}

void AddCineVirtualCameraBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) {
    auto* camera = PartOf<Camera>(bound);
    if (!camera) return;
    VirtualCamera& pose = camera->sceneObject().GetOrAddComponent<VirtualCamera>();
    pose.SetPriority(priority);
    pose.lens = {camera->fieldOfView, camera->nearPlane, camera->farPlane};
}

void RegisterCameraClips() {
    Register<AnimatorTrack>("AnimatorTrack");
    Register<ClipOf<AnimatorSetCullingModeBehaviour>>("AnimatorSetCullingModeClip");
    Register<CameraTrack>("CameraTrack");
    Register<ClipOf<SetCameraEnableClipBehaviour>>("SetCameraEnableClip");
    Register<ClipOf<SetCameraParameterBehaviour>>("SetCameraParameterClip");
    Register<ClipOf<AddCineVirtualCameraBehaviour>>("AddCineVirtualCameraClip");
    Register<MapCameraTrack>("MapCameraTrack");
    Register<ClipOf<MapCameraBehaviour>>("MapCameraClip");
    Register<ClipOf<GetMapCameraToVariableBehaviour>>("GetMapCameraToVariableClip");
    Register<ClipOf<GetMapVirtualCameraToVariableBehaviour>>("GetMapVirtualCameraToVariableClip");
    Register<ClipOf<SetMapCameraEnableBehaviour>>("SetMapCameraEnableClip");
    Register<ClipOf<BlendFromCameraBehaviour>>("BlendFromCameraClip");
    Register<FogControlTrack>("FogControlTrack");
    Register<ClipOf<FogControlBehaviour>>("FogControlClip");
    Register<TimeScaleTrack>("TimeScaleTrack");
    Register<ClipOf<TimeScaleBehaviour>>("TimeScaleClip");
}

}  // namespace client
