// A screen with a UI camera, a map camera, a player, and the pools of overhead displays and floating texts:
//
//     HUDStage stage;
//     SceneObject::Create("signs").AddComponent<HUDCanvas>(...);
//     stage.Pass(0.5f);
#pragma once

#include "client/assets/AssetTypes.h"
#include "client/assets/pools/PoolManager.h"
#include "client/frame/GameFrame.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/gui/GUITypes.h"
#include "client/hud/HUDTypes.h"
#include "client/hud/IHUDComponent.h"
#include "client/ui/UITypes.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/InterfaceTypes.h"
#include "tests/engine/ui/TestScreen.h"

namespace client {

struct Head : IHUDComponentTarget {
    Vec3 place{0, 2, 10};
    float camera = 100;
    Vec3 BillBoardPosition() const override { return place; }
    float distance2CameraSQ() const override { return camera; }
    float distance2PlayerSQ() const override { return 0; }
    int effectQualityLevel() const override { return 0; }
};

// Calls every function of the overhead display, for each of the given parts.
inline void UseInEveryWay(IHUDComponent& sign, const std::vector<std::string>& parts) {
    const Strong<Sprite> picture = Sprite::Make(&Texture::white());
    sign.SetName("Wolf", true);
    sign.SetNameColor(Color::red);
    sign.SetNameIconVal("star");
    sign.SetHUDAfterNamePrefix("the old", true);
    sign.SetOfflineText(true);
    sign.SetTaskState(1);
    sign.SetGuildText("Pack", "Leader");
    sign.SetPrefix(true, "icon_prefix");
    sign.SetPrefixTMP("Sir", 1, "gold");
    sign.SetTouXian(true, "a", "b", "c");
    sign.SetTitle(true, "icon_title_7");
    sign.SetDelayTime(90);
    sign.SetChat("Grr");
    sign.ShowHPBar(0.5f, true);
    sign.UpdateHPBar(0.3f);
    sign.SetHPBarSprite(picture.get());
    sign.ShowMPBar(0.7f, false);
    sign.UpdateMPBar(0.2f);
    for (const std::string& part : parts) {
        sign.SetComponentText(part, "x");
        sign.SetComponentColor(part, Color::blue);
        sign.SetComponentBtnListner(part, [] {});
        sign.SetComponentImageIcon(part, "icon_x");
        sign.SetComponentSpriteAnimation(part, "spin", true);
        sign.SetComponentProgress(part, 0.4f, true);
        sign.SetComponentProgressValue(part, 30);
        sign.SetComponentProgressAnimate(part, 10);
        sign.SetProgressBarStyle(part, 0);
        sign.SetComponentVisible(part, false);
        sign.SetComponentVisible(part, true);
    }
    sign.SetNameVisible(false);
    sign.SetHUDOccluded(true);
}

struct MapCamera : Component, IMainCameraController {
    Camera* targetCamera() const override { return GetComponent<Camera>(); }
    void SetFollowTarget(const std::shared_ptr<IGameEntityPtr>&, bool) override {}
    bool GetFollowTarget(Transform*& target) const override { return (target = nullptr); }
    float cameraDistance() const override { return 10; }
    float maxCameraDistance() const override { return 10; }
    BOOST_DESCRIBE_CLASS(MapCamera, (Component), (), (), ())
};

struct HUDStage : TestScreen {
    SceneObject* eye;

    HUDStage() {
        Tweens::Install(world);
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterAssetTypes();
        RegisterGUITypes();
        RegisterUITypes();
        RegisterHUDTypes();
        Register<MapCamera>("MapCamera");
        PoolSystemLocator::Provide(std::make_shared<SpawnPoolCreatorMMORPG>());
        for (const char* name :
             {PreDefinedSpawnPools::HUDHeadOver, PreDefinedSpawnPools::HUDText, PreDefinedSpawnPools::HUD3D})
            PoolManager::Create(name, nullptr,
                                [](SpawnPool& pool) { pool.prefabPoolType = PrefabPoolType::NoneOperation; });
        eye = &SceneObject::Create("map camera");
        eye->AddComponent<Camera>();
        GameFrame::SetMainMapCameraRoot(&eye->AddComponent<MapCamera>());
        Camera& ui =
            SceneObject::Create("ui camera").AddComponent<Camera>([](Camera& camera) { camera.orthographic = true; });
        ui.clearFlags = CameraClearFlags::Depth;
        GameFrame::UICamera = {};
        GameFrame::UICamera.AddCamera(&ui);
        LocalPlayer::SetTransform(&eye->transform());
    }
    ~HUDStage() {
        LocalPlayer::SetTransform(nullptr);
        GameFrame::SetMainMapCameraRoot(nullptr);
        GameFrame::UICamera = {};
        PoolManager::DestroyAll();
    }

    void Pass(float seconds) {
        for (float passed = 0; passed < seconds - 0.01f; passed += 0.05f) world.Frame(0.05f);
    }
};

}  // namespace client
