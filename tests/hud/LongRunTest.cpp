// Uses overhead displays and floating texts in random order for a long time. In the end the screen must be empty.
#include "client/frame/MsgDispatcher.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "client/hud/world/HUD3DComponentManager.h"
#include "engine/math/Random.h"
#include "tests/hud/HUDStage.h"

namespace client {
namespace {

struct Beast : Component, IHUDComponentTarget {
    Vec3 BillBoardPosition() const override { return transform().position(); }
    float distance2CameraSQ() const override { return transform().position().sqrLength(); }
    float distance2PlayerSQ() const override { return 1; }
    int effectQualityLevel() const override { return 0; }
    BOOST_DESCRIBE_CLASS(Beast, (Component), (), (), ())
};

struct LongRunTest : testing::Test, HUDStage {
    Random chance{11};
    SceneObject& templates = SceneObject::Create("templates");
    HUDCanvas* signs;
    HUD3DComponentManager* worldSigns;
    CSGUIHUDTextCanvas* texts;
    std::vector<std::pair<Ref<Beast>, Ref<IHUDComponent>>> beasts;
    Ref<SceneObject> stage;
    int clicks = 0;

    LongRunTest() {
        Register<Beast>("Beast");
        templates.SetActive(false);
        SceneObject& sign = SceneObject::Create("sign", &templates.transform());
        sign.AddComponent<HUDComponent>([&](HUDComponent& made) {
            Text& name = SceneObject::Create("name", &sign.transform()).AddComponent<Text>();
            SceneObject& bar = SceneObject::Create("progress", &sign.transform());
            bar.AddComponent<CSGUIProgressbar>(
                [&](CSGUIProgressbar& it) { it.AlphaController = &bar.AddComponent<CanvasGroup>(); });
            made.transforms = {{.name = "", .comp = &name}, {.name = "", .comp = bar.GetComponent<CSGUIProgressbar>()}};
        });
        signs = &SceneObject::Create("signs").AddComponent<HUDCanvas>(
            [&](HUDCanvas& made) { made.HUDPrefabIDList = {{1, &sign, -1}}; });
        SceneObject& inWorld = SceneObject::Create("world sign", &templates.transform());
        inWorld.AddComponent<HUD3DComponent>([&](HUD3DComponent& made) {
            made.m_BillboardRoot = &SceneObject::Create("root", &inWorld.transform()).transform();
            HUD3D_ComponentInfo flag;
            flag.name = "flag";
            flag.comp = made.m_BillboardRoot.get();
            made.transforms = {flag};
        });
        worldSigns =
            &SceneObject::Create("world signs").AddComponent<HUD3DComponentManager>([&](HUD3DComponentManager& made) {
                made.HUDPrefabIDList = {{1, &inWorld, -1}};
            });
        SceneObject& text = SceneObject::Create("text", &templates.transform());
        RectTransform::Of(text);
        HUDControllerPrefab row;
        row.prefab = &text.AddComponent<CSGUIHUDController>([&](CSGUIHUDController& made) {
            made.HUDText = &SceneObject::Create("letters", &text.transform()).AddComponent<Text>();
            made.m_JumpDuration = 0.5f;
            made.m_MoveDuration = 3;  // longer than the text exists
        });
        texts = &SceneObject::Create("texts").AddComponent<CSGUIHUDTextCanvas>([&](CSGUIHUDTextCanvas& made) {
            RectTransform::Of(made.sceneObject());
            made.SpriteTextPrefabsData = {row};
        });
        world.Frame(0.02f);
    }

    void Meet() {
        Beast& beast = SceneObject::Create("beast").AddComponent<Beast>();
        beast.transform().SetPosition({chance.Range(-5.0f, 5.0f), 0, chance.Range(-5.0f, 30.0f)});
        IHUDComponent* sign = chance.Range(0, 3) == 0
                                  ? static_cast<IHUDComponent*>(HUD3DComponentManager::LinkActor(beast, 5))
                                  : HUDCanvas::LinkHUDTarget(beast, 3);
        sign->SetCull(false);
        beasts.emplace_back(&beast, sign);
    }
    void Part(size_t which) {
        if (const Ref<IHUDComponent> sign = beasts[which].second; sign && chance.Range(0, 3) > 0) sign->UnlinkActor();
        // The creature may be destroyed without removing its display first.
        if (beasts[which].first) DestroyImmediate(beasts[which].first->sceneObject());
        beasts.erase(beasts.begin() + std::ptrdiff_t(which));
    }
    void Talk(size_t which) {
        const Ref<IHUDComponent> sign = beasts[which].second;
        if (!sign) return;
        const int what = chance.Range(0, 8);
        if (what == 0) sign->SetName("x", chance.Range(0, 2) == 0);
        if (what == 1) sign->ShowHPBar(chance.Value(), chance.Range(0, 2) == 0);
        if (what == 2) sign->SetVisible(chance.Range(0, 2) == 0);
        if (what == 3) sign->SetCull(chance.Range(0, 2) == 0);
        if (what == 4) sign->SetHUDOccluded(chance.Range(0, 2) == 0);
        if (what == 5) sign->SetChatDialogue("hi", 0.5f);
        if (what == 6) sign->SetDelayTime(chance.Range(0, 3));
        if (what == 7)
            sign->SetComponentBtnListner("flag", [this, sign] {
                ++clicks;
                sign->UnlinkActor();
                texts->Clear();
            });
    }
    void Fly() {
        const Vec3 place{chance.Range(-3.0f, 3.0f), 0, chance.Range(-2.0f, 12.0f)};
        texts->SpawnSpriteText(0, place, "1", Vec3::right, chance.Range(0, 4));
    }
    void ChangeStage() {
        // Destroys the stage with all texts on it.
        if (stage && chance.Range(0, 2) == 0) return DestroyImmediate(*stage);
        if (!stage) stage = &SceneObject::Create("stage", &canvas->transform());
        texts->SetHUDParent(1, &stage->transform());
    }
    void Click() {
        for (size_t i = 0; i < beasts.size(); ++i)
            if (const Ref<IHUDComponent> sign = beasts[i].second; sign && sign->typeID() == HUDTypeID::Type3D)
                return MsgDispatcher::SendMessage(GlobalEventType::EVT_CLICK_HUD3D_BUTTON,
                                                  {&sign->GetComponentsTransform("flag")->sceneObject()});
    }
    // Removes all texts, creatures and pooled objects, as the client does between two maps.
    void ChangeMap() {
        Claim<bool> loading;
        signs->Pause(loading);
        texts->Clear();
        while (!beasts.empty()) Part(beasts.size() - 1);
        PoolManager::ClearDespawned();
    }
};

TEST_F(LongRunTest, ScreenIsEmptyAfterARandomRun) {
    std::map<std::string, int> steps;  // how often each step had an effect
    const auto isDue = [&](int what, int from, int to, const char* name, bool canBe = true) {
        const bool due = what >= from && what < to && canBe;
        steps[name] += due;
        return due;
    };
    for (int i = 0; i < 6000; ++i) {
        const int what = chance.Range(0, 100);
        const size_t one = beasts.empty() ? 0 : size_t(chance.Range(0, int(beasts.size())));
        if (isDue(what, 0, 12, "somebody comes")) Meet();
        if (isDue(what, 12, 22, "somebody goes", !beasts.empty())) Part(one);
        if (isDue(what, 22, 60, "a sign changes", !beasts.empty())) Talk(one);
        if (isDue(what, 60, 80, "a text flies")) Fly();
        if (isDue(what, 80, 81, "another stage")) ChangeStage();
        if (isDue(what, 81, 82, "the main texts are switched")) texts->EnableMainHUD(chance.Range(0, 2) == 0);
        if (isDue(what, 82, 83, "one root's texts are cleared")) texts->ClearHUD(chance.Range(0, 3));
        if (isDue(what, 83, 84, "waiting texts are cleared")) texts->ClearBuffer();
        if (isDue(what, 84, 88, "a click")) Click();
        if (isDue(what, 88, 89, "another map", chance.Range(0, 10) == 0)) ChangeMap();
        if (isDue(what, 70, 100, "a frame")) world.Frame(chance.Range(0.0f, 0.2f));
    }
    for (const auto& [name, count] : steps) {
        fmt::print("{:5} x {}\n", count, name);
        EXPECT_GT(count, 0) << name;
    }
    EXPECT_GT(clicks, 10);
    ChangeMap();
    Pass(4);
    for (const char* pool :
         {PreDefinedSpawnPools::HUDHeadOver, PreDefinedSpawnPools::HUD3D, PreDefinedSpawnPools::HUDText})
        EXPECT_EQ(PoolManager::GetSpawnPool(pool).Count(), 0) << pool;
    EXPECT_EQ(Tweens::Matching().size(), 0);
    const int before = clicks;
    MsgDispatcher::SendMessage(GlobalEventType::EVT_CLICK_HUD3D_BUTTON, {&templates});
    EXPECT_EQ(clicks, before);
    Fly();
}

}  // namespace
}  // namespace client
