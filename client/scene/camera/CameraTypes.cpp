#include "client/scene/camera/CameraTypes.h"

#include "client/frame/config/OptionInterface.h"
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
#include "engine/render/Material.h"

namespace client {

void RegisterSceneCameraTypes() {
    Register<CaculateAwakeEffectNodeDistanceProcessor>("CaculateAwakeEffectNodeDistanceProcessor");
    Register<CameraSwitcher>("CameraSwitcher");
    Register<CineMapCamera>("CineMapCamera");
    Register<CineMapCameraAOIUpdate>("CineMapCameraAOIUpdate");
    Register<CineMapCameraColorfulEffect>("CineMapCameraColorfulEffect");
    Register<CineMapCameraDampingCurveScriptableObject>("CineMapCameraDampingCurveScriptableObject");
    Register<CineMapCameraDOFControl>("CineMapCameraDOFControl");
    Register<CineMapCameraDueTargetGroupForward>("CineMapCameraDueTargetGroupForward").Order(LateOrder::CameraInput);
    Register<CineMapCameraEasyTouchInputAxisProvider>("CineMapCameraEasyTouchInputAxisProvider")
        .Order(LateOrder::CameraInput);
    Register<CineMapCameraInputAxisProvider>("CineMapCameraInputAxisProvider").Order(LateOrder::CameraInput);
    Register<CinemachineEnableCineCameraWithDistance>("CinemachineEnableCineCameraWithDistance");
    Register<CinemachineFramingTransposerDistanceDamping>("CinemachineFramingTransposerDistanceDamping")
        .Order(LateOrder::CameraInput);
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
    RadialBlurAnimation::isSupported = [] { return OptionInterface::CameraEffects_SupportRadialBlur; };
}

}  // namespace client
