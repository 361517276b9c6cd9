#include "client/cutscene/tracks/cameras/CameraClips.h"

#include "client/cutscene/tracks/PlainTracks.h"
#include "client/cutscene/tracks/cameras/FogControl.h"
#include "client/cutscene/tracks/cameras/MapCameraClips.h"
#include "client/cutscene/tracks/cameras/TimeScale.h"
#include "engine/render/rig/CameraRig.h"

namespace client {

// ---- a clip that the time was set back into begins again: what it remembers is from its first time

void AnimatorSetCullingModeBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) {
    auto* animator = PartOf<Animator>(bound);
    if (!animator) return;
    if (m_Animator.get() != animator) m_OldCullingMode = animator->cullingMode;
    m_Animator = animator;
    animator->cullingMode = cullingMode;
}
void AnimatorSetCullingModeBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    if (isRevertOnEnd && m_Animator) m_Animator->cullingMode = m_OldCullingMode;
}

void SetCameraEnableClipBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) {
    auto* camera = PartOf<Camera>(bound);
    if (camera && m_Camera.get() != camera) m_OldEnable = camera->enabled();
    m_Camera = camera;
}
void SetCameraEnableClipBehaviour::EachFrame(ClipNode&, const CutSceneFrame&, Object*) {
    if (m_Camera) m_Camera->SetEnabled(enableCamera);
}
void SetCameraEnableClipBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    if (!m_Camera || levelState > LevelState::Revert) return;
    m_Camera->SetEnabled(levelState == LevelState::Revert ? m_OldEnable : levelState == LevelState::Active);
}

void SetCameraParameterBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) {
    auto* camera = PartOf<Camera>(bound);
    if (!camera) return;
    if (m_Camera.get() != camera) m_OrgDepth = camera->depth;
    m_Camera = camera;
    camera->depth = depth;
}
void SetCameraParameterBehaviour::OnDestroy(ClipNode&, const CutSceneFrame&, Object*) {
    if (m_Camera && levelState == LevelState::Revert) m_Camera->depth = m_OrgDepth;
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
