#include "client/scene/camera/CameraTypes.h"

#include "client/scene/camera/CameraDampingCurve.h"
#include "client/scene/camera/CameraPictureEffects.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/camera/CineMapCameraAOIUpdate.h"
#include "client/scene/camera/FollowLookAt.h"
#include "client/scene/camera/SceneCameras.h"
#include "client/scene/camera/ScriptedZoom.h"
#include "client/scene/camera/SeeThrough.h"
#include "client/scene/camera/SwitchScene.h"
#include "client/scene/camera/WallGuard.h"
#include "engine/core/NamedOperation.h"
#include "engine/render/Material.h"

namespace client {

// Lets cut-scenes set the strength of camera shakes; 0 disables them.
static void SetGain(CineMapCamera& camera, float gain) {
    if (camera.impulseListener) camera.impulseListener->gain = gain;
}
static void SetUse2DDistance(CineMapCamera& camera, bool use2DDistance) {
    if (camera.impulseListener) camera.impulseListener->use2DDistance = use2DDistance;
}
static void SetChannelMask(CineMapCamera& camera, int mask) {
    if (camera.impulseListener) camera.impulseListener->channelMask = mask;
}

void RegisterSceneCameraTypes() {
    Register<CaculateAwakeEffectNodeDistanceProcessor>("CaculateAwakeEffectNodeDistanceProcessor");
    Register<CameraSwitcher>("CameraSwitcher");
    Register<CineMapCamera>("CineMapCamera").Saved("m_FramingTransposer", "m_Pov");
    AddOperation<&CineMapCamera::AutoWalkCamera>("EnableRecentering");
    AddOperation<&SetGain>("SetImpulseListener_Gain");
    AddOperation<&SetUse2DDistance>("SetImpulseListener_Use2DDistance");
    AddOperation<&SetChannelMask>("SetImpulseListener_ChannelMask");
    Register<CineMapCameraAOIUpdate>("CineMapCameraAOIUpdate").Ignored("m_AOIRadiusTest", "m_AOIRadiusTestDrawGizmo");
    Register<CineMapCameraColorfulEffect>("CineMapCameraColorfulEffect");
    Register<CineMapCameraDampingCurveScriptableObject>("CineMapCameraDampingCurveScriptableObject");
    Register<CineMapCameraDOFControl>("CineMapCameraDOFControl");
    Register<CineMapCameraDueTargetGroupForward>("CineMapCameraDueTargetGroupForward").Order(LateOrder::CameraInput);
    Register<CineMapCameraEasyTouchInputAxisProvider>("CineMapCameraEasyTouchInputAxisProvider")
        .Order(LateOrder::CameraInput);
    Register<CineMapCameraInputAxisProvider>("CineMapCameraInputAxisProvider").Order(LateOrder::CameraInput);
    Register<CinemachineEnableCineCameraWithDistance>("CinemachineEnableCineCameraWithDistance");
    Register<CinemachineFramingTransposerDistanceDamping>("CinemachineFramingTransposerDistanceDamping")
        .Order(LateOrder::CameraReader);
    Register<CinemachineFramingTransposerDistanceOffsetProxy>("CinemachineFramingTransposerDistanceOffsetProxy")
        .Order(LateOrder::CameraInput);
    Register<CinemachineFramingTransposerDotween>("CinemachineFramingTransposerDotween");
    Register<CinemachineSerachClosePosition>("CinemachineSerachClosePosition");
    Register<CinemachineSetFollowLookAt>("CinemachineSetFollowLookAt");
    Register<CinemachineSetFollowLookAtWithMapCamera>("CinemachineSetFollowLookAtWithMapCamera");
    Register<CinemachineSetLockRecenteringState>("CinemachineSetLockRecenteringState");
    Register<CreateOrSelectSceneCamera>("CreateOrSelectSceneCamera");
    Register<MapCameraRoot>("MapCameraRoot");
    Register<MapCameraSeeThrough>("MapCameraSeeThrough");
    Register<MapCameraWallGuard>("MapCameraWallGuard");
    Register<RadialBlurAnimation>("RadialBlurAnimation");
    Register<RuntimeRenderSettings>("RuntimeRenderSettings");
    Register<SceneBackgroundCamera>("SceneBackgroundCamera").Order(LateOrder::CameraReader);
    Register<SESceneCameraRecorder>("SESceneCameraRecorder");
    Register<SwitchCinemachinePOVProcessor>("SwitchCinemachinePOVProcessor");
    Register<SwitchScene>("SwitchScene");
    Register<SwitchSceneWithWiggle>("SwitchSceneWithWiggle");
    Register<VignetteAnimation>("VignetteAnimation");
    Register<VignetteCurve>("VignetteCurve");
}

}  // namespace client
