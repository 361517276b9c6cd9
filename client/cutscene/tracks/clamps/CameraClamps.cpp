// Tracks that change settings of cameras and lights while one of their clips is active; see MixerClamp.h.
#include "client/cutscene/tracks/clamps/MixerClamp.h"
#include "client/figures/stage/UIActorScene.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/render/quality/R4OMapSettings.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/FieldClaim.h"
#include "engine/render/Light.h"
#include "engine/render/image/ImageEffect.h"
#include "engine/render/rig/CameraRig.h"

namespace client {
namespace {

struct SetCameraCullingMask {
    int cullingLayerMask = 0;

    void Enter(Object* bound) {
        if (auto* camera = PartOf<Camera>(bound)) seen_.Set(*camera, cullingLayerMask);
    }
    void End() { seen_.End(); }
    BOOST_DESCRIBE_CLASS(SetCameraCullingMask, (), (cullingLayerMask), (), ())

private:
    FieldClaim<&Camera::cullingMask> seen_;
};

struct SetCameraLayerCullDistances {
    std::vector<float> layerCullDistances;  // metres, by layer; 0 or missing: up to the far plane
    LevelState levelState = LevelState::Revert;

    void Enter(Object* bound) {
        auto* camera = PartOf<Camera>(bound);
        if (!camera) return;
        std::array<float, 32> distances{};
        std::copy_n(layerCullDistances.begin(), std::min(layerCullDistances.size(), distances.size()),
                    distances.begin());
        distances_.Set(*camera, distances);
    }
    void End() { levelState == LevelState::Revert ? distances_.End() : distances_.Leave(); }
    BOOST_DESCRIBE_CLASS(SetCameraLayerCullDistances, (), (layerCullDistances, levelState), (), ())

private:
    FieldClaim<&Camera::layerCullDistances> distances_;
};

// Sets the values of the camera's radial blur, except for its strength.
struct SetRadialRlurParameter {
    int quality = 1, samples = 30;
    Vec2 centerPoint{0.5f, 0.5f};
    bool enableVignette = true;
    float sharpness = 40, darkness = 35;
    LevelState levelState = LevelState::Revert;

    void Enter(Object* bound) {
        effect = PartOf<RadialBlurEffect>(bound);
        if (!effect) return;
        claims_ = std::make_shared<std::pair<RadialBlurClaim, Claim<bool>>>();
        claims_->first.Set(effect->look(), look());
        ClaimSwitch(claims_->second, *effect, true);
    }
    void End() {
        if (effect && levelState != LevelState::Revert) {
            effect->SetEnabled(levelState != LevelState::Inactive);
            if (levelState != LevelState::Inactive) effect->look() = look();
        }
        claims_.reset();
    }
    BOOST_DESCRIBE_CLASS(SetRadialRlurParameter, (),
                         (quality, samples, centerPoint, enableVignette, sharpness, darkness, levelState), (), ())

private:
    RadialBlurClaim::Values look() const {
        return {quality, samples, centerPoint, enableVignette, sharpness, darkness};
    }
    Ref<RadialBlurEffect> effect;
    std::shared_ptr<std::pair<RadialBlurClaim, Claim<bool>>> claims_;
};

// Enables or disables the map's camera, by a state in its CameraStateModule that is removed at the end. `levelState`
// has no effect.
struct MapCameraEnable {
    bool enableMapCamera = false;
    LevelState levelState = LevelState::Negation;

    void Enter(Object*) {
        camera = MapCameraLocator::mapCamera();
        if (camera) camera->cameraStateModule().Push(CameraStateType::CutScene, Id(), enableMapCamera);
    }
    void End() {
        // If the map has changed, `camera` is null and there is nothing to remove from the new map's camera.
        if (camera) camera->cameraStateModule().Pop(CameraStateType::CutScene, Id());
    }
    BOOST_DESCRIBE_CLASS(MapCameraEnable, (), (enableMapCamera, levelState), (), ())

private:
    std::string Id() const { return fmt::format("clamp {}", fmt::ptr(this)); }
    Ref<IMapCamera> camera;
};

struct SetCinemachineBrainBlend {
    BlendStyle blendStyle = BlendStyle::Cut;
    float blendTime = 0;
    LevelState levelState = LevelState::Revert;

    void Enter(Object* bound) {
        if (auto* brain = PartOf<CameraBrain>(bound)) blend_.Set(*brain, {blendStyle, blendTime, {}});
    }
    void End() { levelState == LevelState::Revert ? blend_.End() : blend_.Leave(); }
    BOOST_DESCRIBE_CLASS(SetCinemachineBrainBlend, (), (blendStyle, blendTime, levelState), (), ())

private:
    FieldClaim<&CameraBrain::defaultBlend> blend_;
};

// Sets values of a virtual camera. The camera keeps them after the clip, whatever `levelState` says.
struct SetCineVirtualCameraParameter {
    int priority = 100;
    float fieldOfView = 45, nearClipPlane = 0.3f, farClipPlane = 1000;
    LevelState levelState = LevelState::Revert;

    void Enter(Object* bound) {
        auto* camera = PartOf<VirtualCamera>(bound);
        if (!camera) return;
        camera->SetPriority(priority);
        camera->lens = {fieldOfView, nearClipPlane, farClipPlane};
    }
    void End() {}
    BOOST_DESCRIBE_CLASS(SetCineVirtualCameraParameter, (),
                         (priority, fieldOfView, nearClipPlane, farClipPlane, levelState), (), ())
};

// ---- lights

struct R4OMapLight {
    bool isEnable = false;
    LevelState levelState = LevelState::Revert;

    void Enter(Object*) {
        R4OMapSettings* map = R4OMapSettings::Instance();
        light = map ? map->keyLight() : nullptr;
        if (light) ClaimSwitch(claim_, *light, isEnable);
    }
    void End() {
        if (const auto after = SwitchAfter(isEnable, levelState); after && light) light->SetEnabled(*after);
        claim_.End();
    }
    BOOST_DESCRIBE_CLASS(R4OMapLight, (), (isEnable, levelState), (), ())

private:
    Ref<Light> light;
    Claim<bool> claim_;
};

// Enables or disables the light of the character previews.
struct UIActorSceneLight {
    bool isEnable = false;
    LevelState levelState = LevelState::Revert;

    void Enter(Object*) { UIActorScene::ForceActorLight(claim_, isEnable); }
    void End() {
        if (const auto after = SwitchAfter(isEnable, levelState)) UIActorScene::SetActorLightActive(*after, true);
        claim_.End();
    }
    BOOST_DESCRIBE_CLASS(UIActorSceneLight, (), (isEnable, levelState), (), ())

private:
    Claim<bool> claim_;
};

}  // namespace

void RegisterCameraClamps() {
    RegisterClamp<SetCameraCullingMask>("SetCameraCullingMask");
    RegisterClamp<SetCameraLayerCullDistances>("SetCameraLayerCullDistances");
    RegisterClamp<SetRadialRlurParameter>("SetRadialRlurParameter");
    RegisterClamp<MapCameraEnable>("MapCameraEnable");
    RegisterClamp<SetCinemachineBrainBlend>("SetCinemachineBrainBlend");
    RegisterClamp<SetCineVirtualCameraParameter>("SetCineVirtualCameraParameter");
    RegisterClamp<R4OMapLight>("R4OMapLight");
    RegisterClamp<UIActorSceneLight>("UIActorSceneLight");
}

}  // namespace client
