#include "client/cutscene/tracks/cameras/CameraClips.h"

#include "client/cutscene/tracks/ClaimAnew.h"
#include "client/cutscene/tracks/PlainTracks.h"
#include "client/cutscene/tracks/cameras/FogControl.h"
#include "client/cutscene/tracks/cameras/MapCameraClips.h"
#include "client/cutscene/tracks/cameras/TimeScale.h"
#include "engine/render/rig/CameraRig.h"

namespace client {

void AnimatorSetCullingModeBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) {
    auto* animator = PartOf<Animator>(bound);
    if (!animator) return;
    ClaimAnew(mode_, [&](auto& claim) { claim.Set(*animator, cullingMode); });
    if (!isRevertOnEnd) mode_.Stay();
}

void SetCameraEnableClipBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) {
    auto* camera = PartOf<Camera>(bound);
    if (!camera) return;
    ClaimAnew(switched_, [&](auto& claim) { ClaimSwitch(claim, *camera, enableCamera); });
    if (const auto after = SwitchAfter(enableCamera, levelState)) camera->SetEnabled(*after);
}

void SetCameraParameterBehaviour::OnEnter(ClipNode&, const CutSceneFrame&, Object* bound) {
    auto* camera = PartOf<Camera>(bound);
    if (!camera) return;
    ClaimAnew(depth_, [&](auto& claim) { claim.Set(*camera, depth); });
    if (levelState != LevelState::Revert) depth_.Stay();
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
