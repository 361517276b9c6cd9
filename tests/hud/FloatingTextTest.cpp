// Floating numbers and texts, on a real canvas with its pools and cameras.
#include "client/hud/floating/CSGUIHUDPassiveSkill.h"
#include "client/hud/floating/CSGUIHUDTextCanvas.h"
#include "client/hud/floating/CSGUIHUDTextCanvasAuditingMode.h"
#include "client/tables/SharedTable.h"
#include "client/tables/SkillTables.h"
#include "tests/hud/HUDStage.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int number = 0, word = 5, remapped = 24, banner = 200, jumper = 3, scattered = 4;
constexpr Vec3 ahead{0, 0, 10};

struct FloatingTextTest : testing::Test, HUDStage {
    SceneObject& templates = SceneObject::Create("templates");
    CSGUIHUDTextCanvas* texts;

    FloatingTextTest() {
        templates.SetActive(false);
        TableOf<skillconfig>().CreateData(4);
        texts = &SceneObject::Create("texts").AddComponent<CSGUIHUDTextCanvas>([&](CSGUIHUDTextCanvas& made) {
            RectTransform::Of(made.sceneObject());
            auto record = [&](int type, CSGUIHUDController& prefab, const char* key = "", const char* value = "") {
                HUDControllerPrefab row;
                row.type = SkillDamageType(type);
                row.prefab = &prefab;
                row.key = key;
                row.value = value;
                made.SpriteTextPrefabsData.push_back(row);
            };
            CSGUIHUDController& plain = Controller("plain", [](CSGUIHUDController&) {});
            record(number, plain);
            record(word, Controller("word", [](CSGUIHUDController& text) { text.HUDText->SetText("dodged"); }));
            record(remapped, plain, "0123456789", "〇bc三四f六七八九");
            record(jumper, Controller("jumper", [](CSGUIHUDController& text) {
                       text.m_JumpDuration = text.m_DirBaseMoveDuration = 1;
                       text.m_JumpDelay = 0;
                       text.m_JumpPower = 50;
                   }));
            record(scattered, Controller("scattered", [](CSGUIHUDController& text) { text.RandomMinRange = 1; }));
            NewHUDControllerPrefab told;
            told.type = banner;
            told.prefab = &Controller<CSGUIHUDPassiveSkill>("banner", [](CSGUIHUDPassiveSkill& text) {
                text._canvasGroup = &text.sceneObject().AddComponent<CanvasGroup>();
                for (int i = 0; i < 2; ++i)
                    text._txtList.emplace_back(
                        &SceneObject::Create("name", &text.transform()).AddComponent<TextMeshGraphic>());
            });
            made.NewHUDPrefab.push_back(told);
        });
        world.Frame(0.02f);
    }
    ~FloatingTextTest() { CSGUIHUDTextCanvasAuditingMode::auditingMode = false; }

    template <class T = CSGUIHUDController>
    T& Controller(const char* name, const std::type_identity_t<std::function<void(T&)>>& fill) {
        SceneObject& made = SceneObject::Create(name, &templates.transform());
        RectTransform::Of(made);
        return made.AddComponent<T>([&](T& text) {
            text.HUDText = &SceneObject::Create("Text", &made.transform()).template AddComponent<Text>();
            text.RandomMinRange = text.PunchScaleDuration = 0;
            fill(text);
        });
    }
    // Returns the texts that are flying below a root, oldest first.
    std::vector<CSGUIHUDController*> Flying(Component* root = nullptr) const {
        auto all = (root ? *root : *texts).sceneObject().GetComponentsInChildren<CSGUIHUDController>();
        std::erase_if(all, [](auto* each) { return !each->isSpawned(); });
        return all;
    }
    std::vector<std::string> Words() const {
        std::vector<std::string> words;
        for (CSGUIHUDController* each : Flying()) words.push_back(each->HUDText->text());
        return words;
    }
    void Fly(int which, const std::string& text, const Vec3& direction = Vec3::zero, int root = 0) {
        texts->SpawnSpriteText(which, ahead, text, direction, root);
    }
};

TEST_F(FloatingTextTest, OneTextStartsPerFrameAndTheOldestAreDropped) {
    for (int i = 0; i < 100; ++i) Fly(number, std::to_string(i));
    world.Frame(0);
    EXPECT_THAT(Words(), ElementsAre("39"));
    for (int i = 0; i < 60; ++i) world.Frame(0);
    EXPECT_EQ(Flying().size(), 61);
    world.Frame(0);
    EXPECT_EQ(Flying().size(), 61);
}

TEST_F(FloatingTextTest, TextFadesOutAndIsResetForReuse) {
    Fly(word, "", Vec3::right);
    world.Frame(0);
    CSGUIHUDController& text = *Flying()[0];
    const CanvasGroup& group = *text.GetComponent<CanvasGroup>();
    Pass(0.95f);
    EXPECT_EQ(group.alpha(), 1);
    Pass(0.55f);
    EXPECT_NEAR(group.alpha(), 0.5f, 0.06f);
    Pass(0.6f);
    EXPECT_FALSE(text.isSpawned());
    EXPECT_EQ(text.transform().localScale(), Vec3::zero);
    Fly(word, "missed");
    world.Frame(0);
    ASSERT_EQ(Flying()[0], &text);
    EXPECT_EQ(group.alpha(), 1);
    Pass(2.2f);
    Fly(word, "");
    world.Frame(0);
    EXPECT_EQ(text.HUDText->text(), "dodged") << "without a text of its own it must show that of its template";
}

TEST_F(FloatingTextTest, TextAppearsWhereACutSceneShowsItsPlace) {
    const Vec3 middle = texts->GetGUIPosition(ahead);
    SceneObject::Create("film").AddComponent<Camera>().transform().SetPosition({5, 0, 0});
    EXPECT_EQ(texts->GetGUIPosition(ahead + Vec3{5, 0, 0}), middle);
}

TEST_F(FloatingTextTest, TextMovesInItsDirection) {
    Fly(jumper, "", Vec3::right);
    world.Frame(0);
    const Transform& text = Flying()[0]->transform();
    const Vec3 born = text.position();
    Pass(0.5f);
    EXPECT_NEAR(text.position().y, born.y, 1e-3f) << "a moving text must not jump";
    Pass(0.6f);
    EXPECT_NEAR(text.position().x, born.x + 2, 1e-2f);
    texts->Clear();
    Fly(jumper, "");
    Pass(1);
    EXPECT_NEAR(Flying()[0]->transform().position().x, born.x, 1e-3f) << "the previous direction must not be kept";
}

TEST_F(FloatingTextTest, SimultaneousHitsDoNotOverlap) {
    for (int hit = 0; hit < 10; ++hit) {
        Fly(scattered, "-6");
        Fly(scattered, "-3");
        Pass(0.1f);
        EXPECT_GT(Distance(Flying()[0]->transform().position(), Flying()[1]->transform().position()), 1.5f);
        texts->Clear();
    }
}

TEST_F(FloatingTextTest, DigitsAreReplacedByTheirGlyphs) {
    Fly(remapped, "-125");
    Fly(number, "-125");
    Pass(0.1f);
    EXPECT_THAT(Words(), ElementsAre("bcf", "-125"));
}

TEST_F(FloatingTextTest, ClearingOneRootKeepsTheTextsOfOthers) {
    SceneObject& stage = SceneObject::Create("stage", &canvas->transform());
    texts->SetHUDParent(1, &stage.transform());
    Fly(number, "here");
    Fly(number, "there", Vec3::zero, 1);
    Pass(0.1f);
    Fly(number, "nowhere", Vec3::zero, 2);
    Fly(number, "nor here", Vec3::zero, 10);
    Fly(number, "late", Vec3::zero, 1);
    texts->ClearHUD(1);
    Pass(0.1f);
    EXPECT_THAT(Words(), ElementsAre("here"));
    EXPECT_THAT(Flying(&stage.transform()), IsEmpty());
    Pass(2);
    EXPECT_THAT(Words(), IsEmpty()) << "the other texts must end normally";

    Fly(number, "there", Vec3::zero, 1);
    Pass(0.1f);
    DestroyImmediate(stage);
    texts->EnableMainHUD(false);
    Fly(number, "here");
    Pass(0.1f);
    EXPECT_THAT(Words(), IsEmpty());
    texts->EnableMainHUD(true);
    Fly(number, "again");
    Pass(0.1f);
    EXPECT_THAT(Words(), ElementsAre("again"));
    texts->ClearBuffer();
    EXPECT_THAT(Words(), IsEmpty());
}

TEST_F(FloatingTextTest, TextsBehindTheCameraAreNotShown) {
    texts->SpawnSpriteText(number, -ahead, "1", Vec3::zero, 0);
    Pass(0.1f);
    EXPECT_THAT(Words(), IsEmpty());
}

TEST_F(FloatingTextTest, PoolsArePreloadedAndUnknownKindsLogged) {
    texts->PreloadSpriteText(3, number, 0);
    EXPECT_THAT(Words(), IsEmpty());
    const SpawnPool& pool = PoolManager::GetSpawnPool(PreDefinedSpawnPools::HUDText);
    EXPECT_EQ(pool.GetPrefabPool("0")->despawned().size(), 3);
    EXPECT_EQ(pool.GetPrefabPool("2"), nullptr) << "kinds with the same template must share a pool";
    Fly(77, "?");
    Pass(0.1f);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("NewSpriteTextPrefabsLookup unable to find 77"));
}

TEST_F(FloatingTextTest, ReusedFloatingTextFollowsTheCurrentAuditingMode) {
    SceneObject& loader = SceneObject::Create("loader");
    loader.SetActive(false);
    SceneObject& plain = SceneObject::Create("0", &templates.transform());
    plain.AddComponent<Text>();
    plain.AddComponent<CSGUIHUDControllerAuditing>([](CSGUIHUDControllerAuditing& words) {
        words.shouldSetText = true;
        words.stringReplacePatten = "-";
        words.stringReplaceTarget = "lost ";
    });
    loader.AddComponent<CSGUIHUDTextCanvasAuditingMode>(
        [&](CSGUIHUDTextCanvasAuditingMode& mode) { mode.m_AuditingModeTextPrefab = {&plain}; });
    texts->m_AuditingModeLoader = &loader;
    CSGUIHUDTextCanvasAuditingMode::auditingMode = true;
    Fly(number, "-5");
    world.Frame(0);
    CSGUIHUDController& text = *Flying()[0];
    EXPECT_FALSE(text.HUDText->enabled());
    EXPECT_EQ(text.auditingNode->GetComponent<Text>()->text(), "lost 5");
    Pass(2.2f);
    CSGUIHUDTextCanvasAuditingMode::auditingMode = false;
    Fly(number, "-6");
    world.Frame(0);
    ASSERT_EQ(Flying()[0], &text);
    EXPECT_TRUE(text.HUDText->enabled());
    EXPECT_FALSE(text.auditingNode->activeSelf());
}

TEST_F(FloatingTextTest, PassiveSkillsAreAnnouncedByABanner) {
    skillconfig row;
    row.id = 7;
    row.name = "Whirl";
    row.textFlow = 2;
    TableOf<skillconfig>().Add(std::move(row));
    texts->SpawnSpriteText(banner, {300, 0, 0}, "7", Vec3::zero, 0);
    world.Frame(0);
    auto& told = dynamic_cast<CSGUIHUDPassiveSkill&>(*Flying()[0]);
    EXPECT_FALSE(told._txtList[0]->sceneObject().activeSelf());
    EXPECT_EQ(told._txtList[1]->text(), "Whirl");
    EXPECT_NEAR(told.transform().localPosition().x, 300, 50);
    EXPECT_EQ(told.transform().localScale().x, 2.5f);
    Pass(1.3f);
    EXPECT_FALSE(told.isSpawned());
    texts->SpawnSprite(banner, Vec3::zero, Vec3::zero, 0);
    world.Frame(0);
    ASSERT_TRUE(told.isSpawned());
    EXPECT_NEAR(told.transform().localPosition().x, 300, 50) << "must be at the position given last";
}

}  // namespace
}  // namespace client
