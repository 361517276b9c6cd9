// Two hundred creatures on the screen with names and health bars, and a hit per frame whose number flies for a second.
// Needs a world with the user interface. It doesn't depend on the test library, so that benchmarks can use it, too:
//
//     Crowd crowd(200);
//     crowd.Step();
#pragma once

#include "client/assets/AssetTypes.h"
#include "client/assets/pools/PoolManager.h"
#include "client/frame/GameFrame.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/gui/GUITypes.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/hud/HUDTypes.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "engine/core/Time.h"
#include "engine/render/RenderTypes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Interface.h"
#include "engine/ui/InterfaceTypes.h"

namespace client {

struct Crowd {
    struct Eye : Component, IMainCameraController {
        Camera* targetCamera() const override { return GetComponent<Camera>(); }
        void SetFollowTarget(const std::shared_ptr<IGameEntityPtr>&, bool) override {}
        bool GetFollowTarget(Transform*& target) const override { return (target = nullptr); }
        float cameraDistance() const override { return 10; }
        float maxCameraDistance() const override { return 10; }
        BOOST_DESCRIBE_CLASS(Eye, (Component), (), (), ())
    };
    struct Walker final : IHUDComponentTarget {
        Vec3 place;
        Vec3 BillBoardPosition() const override { return place; }
        float distance2CameraSQ() const override { return place.sqrLength(); }
        float distance2PlayerSQ() const override { return place.sqrLength(); }
        int effectQualityLevel() const override { return 0; }
    };
    static constexpr float step = 0.02f;

    std::vector<Walker> walkers;
    std::vector<HUDComponent*> signs;
    Strong<Texture> atlas = Texture::From(Image(8, 4, Color::white));
    Strong<Sprite> filling = Sprite::Make(atlas.get(), {0, 0, 4, 4});
    HUDCanvas* canvas;
    CSGUIHUDTextCanvas* texts;
    AnimationCurve fade = AnimationCurve::Linear(0, 1, 10000, 0.2f);
    int frame = 0;

    explicit Crowd(int count) : walkers(size_t(count)) {
        RegisterRenderTypes();
        RegisterInterfaceTypes();
        RegisterAssetTypes();
        RegisterGUITypes();
        RegisterHUDTypes();
        Register<Eye>("CrowdEye");
        PoolSystemLocator::Provide(std::make_shared<SpawnPoolCreatorMMORPG>());
        for (const char* name : {PreDefinedSpawnPools::HUDHeadOver, PreDefinedSpawnPools::HUDText})
            if (!PoolManager::FindSpawnPool(name))
                PoolManager::Create(name, nullptr,
                                    [](SpawnPool& pool) { pool.prefabPoolType = PrefabPoolType::NoneOperation; });
        SceneObject& eye = SceneObject::Create("eye");
        eye.AddComponent<Camera>();
        GameFrame::SetMainMapCameraRoot(&eye.AddComponent<Eye>());
        LocalPlayer::SetTransform(&eye.transform());
        GameFrame::UICamera = {};
        GameFrame::UICamera.AddCamera(&SceneObject::Create("ui").AddComponent<Camera>([](Camera& camera) {
            camera.orthographic = true;
            camera.clearFlags = CameraClearFlags::Depth;
        }));
        HUDComponent::lookFromAfar = [this](float toCamera, float) {
            return HUDComponent::Distant{1, fade.Evaluate(toCamera), true};
        };
        MakeCanvases();
        for (Walker& each : walkers) {
            signs.push_back(HUDCanvas::LinkHUDTarget(each, 1));
            signs.back()->SetName("Wolf 12", false);
            signs.back()->ShowHPBar(0.6f, false);
        }
    }
    ~Crowd() {
        HUDComponent::lookFromAfar = nullptr;
        LocalPlayer::SetTransform(nullptr);
        GameFrame::SetMainMapCameraRoot(nullptr);
        GameFrame::UICamera = {};
        PoolManager::DestroyAll();
    }

    // Moves the creatures, shows a new damage number, and updates tweens and the user interface, as a frame of the game
    // does.
    void Step() {
        Walk();
        texts->SpawnSpriteText(0, walkers[size_t(frame) % walkers.size()].place, "-125", Vec3::right, 0);
        texts->Update();
        Tweens::Advance(step, step);
        canvas->LateUpdate();
        Interface::Update();
    }
    void Walk() {
        ++frame;
        for (size_t i = 0; i < walkers.size(); ++i) {
            const float way = float(i) + float(frame) * 0.01f;
            walkers[i].place = {8 * std::sin(way), 3 * std::cos(way * 1.3f), 20 + float(i % 10)};
        }
    }

private:
    void MakeCanvases() {
        SceneObject& templates = SceneObject::Create("templates");
        templates.SetActive(false);
        SceneObject& sign = SceneObject::Create("sign", &templates.transform());
        RectTransform::Of(sign);
        Text& name = SceneObject::Create("name", &sign.transform()).AddComponent<Text>();
        SceneObject& back = SceneObject::Create("progress", &sign.transform());
        back.AddComponent<UIImage>();
        CSGUIProgressbar& bar = back.AddComponent<CSGUIProgressbar>([&](CSGUIProgressbar& made) {
            made.AlphaController = &back.AddComponent<CanvasGroup>();
            made.progressImage = &SceneObject::Create("fill", &back.transform()).AddComponent<UIImage>();
            made.progressImage->SetSprite(filling.get());
        });
        sign.AddComponent<HUDComponent>([&](HUDComponent& made) {
            for (Component* each : std::initializer_list<Component*>{&name, &bar})
                made.transforms.push_back({.name = "", .comp = each});
        });
        SceneObject& text = SceneObject::Create("text", &templates.transform());
        RectTransform::Of(text);
        CSGUIHUDController& flying = text.AddComponent<CSGUIHUDController>([&](CSGUIHUDController& made) {
            made.HUDText = &SceneObject::Create("letters", &text.transform()).AddComponent<Text>();
            made.m_DirBaseMoveDuration = 0.9f;
            made.PunchScaleDuration = 0;
            made.m_FadeoutDelay = made.m_FadeoutDuration = 0.49f;
        });
        const auto screen = [](const char* name) -> SceneObject& {
            SceneObject& made = SceneObject::Create(name);
            made.AddComponent<Canvas>();
            return made;
        };
        canvas =
            &screen("signs").AddComponent<HUDCanvas>([&](HUDCanvas& made) { made.HUDPrefabIDList = {{1, &sign, -1}}; });
        texts = &screen("texts").AddComponent<CSGUIHUDTextCanvas>([&](CSGUIHUDTextCanvas& made) {
            HUDControllerPrefab row;
            row.prefab = &flying;
            made.SpriteTextPrefabsData = {row};
        });
        texts->Start();
    }
};

}  // namespace client
