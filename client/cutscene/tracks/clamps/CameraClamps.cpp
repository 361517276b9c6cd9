// What cameras see and how, and the lights on it.
#include "client/actor/stage/UIActorScene.h"
#include "client/cutscene/tracks/clamps/MixerClamp.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/render/quality/R4OMapSettings.h"
#include "engine/render/Light.h"
#include "engine/render/image/ImageEffect.h"
#include "engine/render/rig/CameraRig.h"

namespace client {
namespace {

struct SetCameraCullingMask {
    int cullingLayerMask = 0;

    void Enter(Object* bound) {
        camera = PartOf<Camera>(bound);
        if (camera) m_OrgCullingMask = std::exchange(camera->cullingMask, cullingLayerMask);
    }
    void End() {
        if (camera) camera->cullingMask = m_OrgCullingMask;
    }
    BOOST_DESCRIBE_CLASS(SetCameraCullingMask, (), (cullingLayerMask), (), ())

private:
    Ref<Camera> camera;
    int m_OrgCullingMask = 0;
};

struct SetCameraLayerCullDistances {
    std::vector<float> layerCullDistances;  // metres; 0, and what is missing: up to the far plane
    LevelState levelState = LevelState::Revert;

    void Enter(Object* bound) {
        camera = PartOf<Camera>(bound);
        if (!camera) return;
        m_OrgLayerCullDistances = camera->layerCullDistances;
        camera->layerCullDistances = {};
        std::copy_n(layerCullDistances.begin(), std::min(layerCullDistances.size(), camera->layerCullDistances.size()),
                    camera->layerCullDistances.begin());
    }
    void End() {
        if (camera && levelState == LevelState::Revert) camera->layerCullDistances = m_OrgLayerCullDistances;
    }
    BOOST_DESCRIBE_CLASS(SetCameraLayerCullDistances, (), (layerCullDistances, levelState), (), ())

private:
    Ref<Camera> camera;
    std::array<float, 32> m_OrgLayerCullDistances{};
};

// How strong the blur is stays as it was.
struct SetRadialRlurParameter {
    int quality = 1, samples = 30;
    Vec2 centerPoint{0.5f, 0.5f};
    bool enableVignette = true;
    float sharpness = 40, darkness = 35;
    LevelState levelState = LevelState::Revert;

    void Enter(Object* bound) {
        effect = PartOf<RadialBlurEffect>(bound);
        if (!effect) return;
        original = {effect->quality,        effect->samples,   effect->center,
                    effect->enableVignette, effect->sharpness, effect->darkness};
        m_Enable = effect->enabled();
        effect->SetEnabled(true);
        Write({quality, samples, centerPoint, enableVignette, sharpness, darkness});
    }
    void End() {
        if (!effect || (levelState != LevelState::Revert && levelState != LevelState::Inactive)) return;
        effect->SetEnabled(levelState == LevelState::Revert && m_Enable);
        Write(original);
    }
    BOOST_DESCRIBE_CLASS(SetRadialRlurParameter, (),
                         (quality, samples, centerPoint, enableVignette, sharpness, darkness, levelState), (), ())

private:
    struct Look {
        int quality, samples;
        Vec2 center;
        bool enableVignette;
        float sharpness, darkness;
    };
    void Write(const Look& look) {
        effect->quality = look.quality;
        effect->samples = look.samples;
        effect->center = look.center;
        effect->enableVignette = look.enableVignette;
        effect->sharpness = look.sharpness;
        effect->darkness = look.darkness;
    }

    Ref<RadialBlurEffect> effect;
    Look original{};
    bool m_Enable = false;
};

// Asks the map camera's list of states, which decides whether it is on. Whatever the level state, it asks no longer
// afterwards.
struct MapCameraEnable {
    bool enableMapCamera = false;
    LevelState levelState = LevelState::Negation;

    void Enter(Object*) {
        camera = MapCameraLocator::mapCamera();
        if (camera) camera->cameraStateModule().Push(CameraStateType::CutScene, Id(), enableMapCamera);
    }
    void End() {
        if (camera) camera->cameraStateModule().Pop(CameraStateType::CutScene, Id());  // another map's has none of it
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
        brain = PartOf<CameraBrain>(bound);
        if (brain) original = std::exchange(brain->defaultBlend, RigBlend{blendStyle, blendTime, {}});
    }
    void End() {
        if (brain && levelState == LevelState::Revert) brain->defaultBlend = original;
    }
    BOOST_DESCRIBE_CLASS(SetCinemachineBrainBlend, (), (blendStyle, blendTime, levelState), (), ())

private:
    Ref<CameraBrain> brain;
    RigBlend original;
};

// Stays, whatever the level state says.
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
        if (!light) return;
        m_OrgLightEnable = light->enabled();
        light->SetEnabled(isEnable);
    }
    void End() {
        if (!light || levelState > LevelState::Revert) return;
        light->SetEnabled(levelState == LevelState::Revert ? m_OrgLightEnable : levelState == LevelState::Active);
    }
    BOOST_DESCRIBE_CLASS(R4OMapLight, (), (isEnable, levelState), (), ())

private:
    Ref<Light> light;
    bool m_OrgLightEnable = false;
};

// Of the figures in windows.
struct UIActorSceneLight {
    bool isEnable = false;
    LevelState levelState = LevelState::Revert;

    void Enter(Object*) {
        m_OrgLightEnable = UIActorScene::GetActorLightActiveState();
        UIActorScene::SetActorLightActive(isEnable, true);
    }
    void End() {
        if (levelState > LevelState::Revert) return;
        UIActorScene::SetActorLightActive(
            levelState == LevelState::Revert ? m_OrgLightEnable : levelState == LevelState::Active, true);
    }
    BOOST_DESCRIBE_CLASS(UIActorSceneLight, (), (isEnable, levelState), (), ())

private:
    bool m_OrgLightEnable = false;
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
