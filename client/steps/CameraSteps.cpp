// Steps that move the map's camera or change its image. Most can be limited to actions of the local player, so that
// others don't affect the view. Have no effect if there is no map camera, as on stages.

#include "client/action/ActionKind.h"
#include "client/actor/animation/ActorAnimPlayableBriskBehaviour.h"
#include "client/common/PlayableLOD.h"
#include "client/entity/creature/Creature.h"
#include "client/frame/config/AppDataModel_Option.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/net/eEntityType.h"
#include "client/scene/camera/CameraPictureEffects.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/live/MapManager.h"
#include "client/steps/CameraAction.h"
#include "client/steps/Steps.h"
#include "engine/animation/Animator.h"

namespace client {
namespace {

using GameObject = Ref<engine::SceneObject>;

class RadialBlurCameraAction : public CameraAction {
public:
    std::string CameraTag;  // not used
    float StrengthStart = 0, StrengthMid = 0.1f, StrengthEnd = 0;
    Ease StrengthStartEase = Ease::OutQuad, StrengthEndEase = Ease::OutQuad;
    float StrengthStartDuration = 1, StrengthMidDuration = 1, StrengthEndDuration = 1, Sharpness = 40, Darkness = 35;
    bool OnlyMainPlayer = false;
    PlayableLOD lowestLOD = PlayableLOD::Lowest;
    BOOST_DESCRIBE_CLASS(RadialBlurCameraAction, (CameraAction),
                         (CameraTag, StrengthStart, StrengthMid, StrengthEnd, StrengthStartEase, StrengthEndEase,
                          StrengthStartDuration, StrengthMidDuration, StrengthEndDuration, Sharpness, Darkness,
                          OnlyMainPlayer, lowestLOD),
                         (), ())

private:
    bool IsMeant() const override {
        return IsPlayable(lowestLOD) && (OnlyMainPlayer ? IsMainPlayer() : SupportsCamera());
    }
    void Show(CineMapCamera& camera) override {
        if (!camera.targetCamera() || !OptionInterface::CameraEffects_SupportRadialBlur) return;
        RadialBlurAnimation& blur = RadialBlurAnimation::On(camera.targetCamera()->sceneObject());
        blur.StrengthStart = StrengthStart;
        blur.StrengthMid = StrengthMid;
        blur.StrengthEnd = StrengthEnd;
        blur.StrengthStartEase = StrengthStartEase;
        blur.StrengthEndEase = StrengthEndEase;
        blur.StrengthStartDuration = StrengthStartDuration;
        blur.StrengthMidDuration = StrengthMidDuration;
        blur.StrengthEndDuration = StrengthEndDuration;
        blur.Sharpness = Sharpness;
        blur.Darkness = Darkness;
        blur.Startup();
    }
};

class ZoomCameraAction : public CameraAction {
public:
    float zoom = 0, duration = 0;
    bool OnlyMainPlayer = false;
    bool OnlyPlayerPet = false;  // true: actions of the local player's pet don't zoom the camera, despite the name
    AnimationCurve animationCurve;
    std::array<int32_t, 4> unused{};
    BOOST_DESCRIBE_CLASS(ZoomCameraAction, (CameraAction),
                         (zoom, duration, OnlyMainPlayer, OnlyPlayerPet, animationCurve, unused), (), ())

private:
    bool IsMeant() const override {
        return OnlyMainPlayer ? IsMainPlayer() : OnlyPlayerPet ? !IsPlayerPet() : SupportsCamera();
    }
    void Show(CineMapCamera& camera) override { camera.DOCurveZoom(animationCurve, duration, zoom); }
};

class LocalRotateCameraAction : public CameraAction {
public:
    float duration = 0;
    Vec3 endValue;
    bool OnlyMainPlayer = false;
    BOOST_DESCRIBE_CLASS(LocalRotateCameraAction, (CameraAction), (duration, endValue, OnlyMainPlayer), (), ())

private:
    // This step isn't supported and does nothing: the map's camera only rotates around its target.
    bool IsMeant() const override { return false; }
    void Show(CineMapCamera&) override {}
};

// Plays an animation of the camera's root object. The animator gets `CompleteAction` as the number of the animation.
class SetCameraParamsAction : public CameraAction {
public:
    enum class eOnBehaviorCompleteAction : int32_t {
        eNone = 0,
        eBackToStored = 1,
        eBackToSceneDefault = 2,
        eCompleteOnly = 3
    };
    BOOST_DESCRIBE_NESTED_ENUM(eOnBehaviorCompleteAction, eNone, eBackToStored, eBackToSceneDefault, eCompleteOnly)

    ActionVariable<int> CameraID;   // not used
    bool CameraStoreValue = false;  // not used
    eOnBehaviorCompleteAction CompleteAction = eOnBehaviorCompleteAction::eNone;
    bool OnlyPlayer = false;
    // false: the option "option.SetCameraParams.globalEnabled" has disabled all steps of this type
    static inline bool s_GlobalEnabled = true;
    BOOST_DESCRIBE_CLASS(SetCameraParamsAction, (CameraAction),
                         (CameraID, CameraStoreValue, CompleteAction, OnlyPlayer), (), ())

private:
    bool IsMeant() const override { return s_GlobalEnabled && (OnlyPlayer ? IsMainPlayer() : SupportsCamera()); }
    void Show(CineMapCamera& camera) override {
        Animator* root = camera.cameraOffset ? camera.cameraOffset->GetComponent<Animator>() : nullptr;
        if (!root) return;
        root->SetInteger("ActionID", int(CompleteAction));
        root->SetTrigger("ActionTrigger");
    }
};

// Shows a vignette. The step never completes by itself: it ends when the run is stopped.
class VignetteCameraAction : public Action {
public:
    float duration = 0;
    int index = 0;
    bool OnlyMainPlayer = false;
    PlayableLOD lowestLOD = PlayableLOD::Lowest;
    BOOST_DESCRIBE_CLASS(VignetteCameraAction, (Action), (duration, index, OnlyMainPlayer, lowestLOD), (), ())

private:
    void OnStart() override {
        const bool isMeant =
            !OnlyMainPlayer ||
            (m_Creature && (m_Creature->IsEntityOf(TYPE_MAIN_PLAYER) || m_Creature->IsEntityOf(TYPE_PLAYER_PET)));
        CineMapCamera* camera = CineMapCamera::Instance();
        if (!camera || !isMeant || !IsPlayable(lowestLOD)) return;
        if (auto* vignette = camera->GetComponent<VignetteAnimation>()) vignette->StartAnimation(index, duration);
    }
    ActionStatus OnUpdate() override { return ActionStatus::Running; }
};

// Blends from the view of another camera to the map's camera.
class MapCameraBlenderAction : public Action {
public:
    ActionVariable<GameObject> cameraGameObject;
    float blendDuration = 0;
    Ease blendEase = Ease::OutQuad;
    std::string transfromPathName;
    bool disableCameraWhenBlend = false, blendWhenComplete = false;
    BOOST_DESCRIBE_CLASS(MapCameraBlenderAction, (Action),
                         (cameraGameObject, blendDuration, blendEase, transfromPathName, disableCameraWhenBlend,
                          blendWhenComplete),
                         (), ())

private:
    void OnStart() override {
        if (!blendWhenComplete) Blend();
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
    void OnActionRunnerComplete() override {
        if (blendWhenComplete) Blend();
    }
    void Blend() {
        engine::SceneObject* root = GetDefaultGameObject(cameraGameObject);
        Transform* target = root ? &root->transform() : nullptr;
        if (target && !transfromPathName.empty()) target = target->Find(transfromPathName);
        Camera* from = target ? target->sceneObject().GetComponentInChildren<Camera>() : nullptr;
        if (!from) return;
        if (IMapCamera* camera = MapCameraLocator::mapCamera())
            camera->StartBlend(from->transform(), blendDuration, int(blendEase));
        if (disableCameraWhenBlend) from->SetEnabled(false);
    }
};

// ---- the camera for the creature's entrance

class EntranceCameraAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(EntranceCameraAction, (Action), (), (), ())

protected:
    ActorEntryAnimationSettings* Entrance() const {
        return m_Creature ? m_Creature->sceneObject().GetComponentInChildren<ActorEntryAnimationSettings>() : nullptr;
    }

private:
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

// Switches to the entrance camera at the start of the run.
class SwitchToSpawnCameraAction : public EntranceCameraAction {
public:
    BOOST_DESCRIBE_CLASS(SwitchToSpawnCameraAction, (EntranceCameraAction), (), (), ())

private:
    void OnAwake() override {
        ActorEntryAnimationSettings* entrance = Entrance();
        if (entrance && entrance->EnableSpawnCamera(true))
            MapManager::Instance().PushCameraFromBehaviourTree(*m_Creature, false);
    }
};

// Switches back to the map's camera at the end of the run, even if it was stopped.
class SwitchToMapCameraAction : public EntranceCameraAction {
public:
    bool IsLerp = false;
    BOOST_DESCRIBE_CLASS(SwitchToMapCameraAction, (EntranceCameraAction), (IsLerp), (), ())

private:
    void OnActionRunnerComplete() override {
        ActorEntryAnimationSettings* entrance = Entrance();
        if (IMapCamera* camera = MapCameraLocator::mapCamera()) {
            if (m_Creature) MapManager::Instance().PopCameraFromBehaviourTree(*m_Creature);
            // The camera is off if the model wasn't loaded at the start of the run: then nothing has been switched.
            const Camera* from = IsLerp && entrance && entrance->SpawnCamera && entrance->SpawnCamera->activeSelf()
                                     ? entrance->SpawnCamera->GetComponentInChildren<Camera>(true)
                                     : nullptr;
            if (from) camera->StartBlend(from->transform(), 1, int(Ease::OutQuad));
        }
        if (entrance) entrance->EnableSpawnCamera(false);
    }
};

}  // namespace

void RegisterCameraSteps() {
    RegisterAction<RadialBlurCameraAction>(ActionType::RadialBlurCamera);
    RegisterAction<ZoomCameraAction>(ActionType::ZoomCamera);
    RegisterAction<SetCameraParamsAction>(ActionType::SetCameraParams);
    RegisterAction<SwitchToMapCameraAction>(ActionType::SwitchToMapCamera);
    RegisterAction<SwitchToSpawnCameraAction>(ActionType::SwitchToSpawnCamera);
    RegisterAction<LocalRotateCameraAction>(ActionType::LocalRotateCamera);
    RegisterAction<VignetteCameraAction>(ActionType::VignetteCamera);
    RegisterAction<MapCameraBlenderAction>(ActionType::MapCameraBlender);
    AppDataModel_Option::Offer("option.SetCameraParams.globalEnabled", SetCameraParamsAction::s_GlobalEnabled);
}

}  // namespace client
