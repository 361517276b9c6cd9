// Overhead displays with names, bars and speech bubbles, on a real canvas in front of a UI camera.
#include "client/gui/display/CSGUIImage.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/gui/widgets/CSGUITextArea.h"
#include "client/hud/overhead/HUDCanvas.h"
#include "client/hud/overhead/NameStepsUp.h"
#include "client/ui/sprites/SpriteAnimationPlayer.h"
#include "engine/ui/controls/Button.h"
#include "tests/SeenTree.h"
#include "tests/hud/HUDStage.h"

namespace client {
namespace {

struct Tree : Component, IHUDComponentTarget {
    Vec3 BillBoardPosition() const override { return transform().position(); }
    float distance2CameraSQ() const override { return 1; }
    float distance2PlayerSQ() const override { return 1; }
    int effectQualityLevel() const override { return 0; }
    BOOST_DESCRIBE_CLASS(Tree, (Component), (), (), ())
};

constexpr Color gold{1, 0.8f, 0.2f, 1};

struct OverheadTest : testing::Test, HUDStage {
    HUDCanvas* signs;
    Head wolf, boar;

    OverheadTest() {
        signs = &SceneObject::Create("signs").AddComponent<HUDCanvas>(
            [](HUDCanvas& made) { made.HUDPrefabIDList = {{1, &Template(), -1}}; });
    }

    static SceneObject& Template() {
        SceneObject& sign = SceneObject::Create("Sign");
        auto part = [&](const char* name) -> SceneObject& { return SceneObject::Create(name, &sign.transform()); };
        Text& name = SceneObject::Create("name", &part("steps").transform()).AddComponent<Text>();
        name.SetColor(gold);
        CSGUIProgressbar& bar = part("progress").AddComponent<CSGUIProgressbar>([&](CSGUIProgressbar& made) {
            made.AlphaController = &made.sceneObject().AddComponent<CanvasGroup>();
            made.progressImage = &SceneObject::Create("fill", &made.transform()).AddComponent<UIImage>();
        });
        Text& guild = part("GuildNameText").AddComponent<Text>();
        Text& delay = part("DelayTime").AddComponent<Text>();
        SceneObject& icon = part("title");
        icon.AddComponent<UIImage>().SetEnabled(false);
        CSGUIImage& title = icon.AddComponent<CSGUIImage>();
        Button& button = part("Wave").AddComponent<Button>();
        Text& offline = part("offlineText").AddComponent<Text>([](Text& text) { text.SetText("away"); });
        CSGUIProgressbar& mana = part("mpProgress").AddComponent<CSGUIProgressbar>();
        SceneObject& task = part("taskIcon");
        task.AddComponent<UIImage>();
        CSGUIImage& taskIcon = task.AddComponent<CSGUIImage>();
        SceneObject& spinning = part("spin");
        spinning.AddComponent<UIImage>();
        SpriteAnimationPlayer& spin = spinning.AddComponent<SpriteAnimationPlayer>();
        SceneObject& guildNode = part("GuildNode");
        SceneObject& bubble = part("Bubble");
        bubble.SetActive(false);
        bubble.AddComponent<CSGUITextArea>([&](CSGUITextArea& area) { area.mTextComp = &bubble.AddComponent<Text>(); });
        sign.AddComponent<HUDComponent>([&](HUDComponent& made) {
            for (Component* each :
                 std::initializer_list<Component*>{&name, &bar, &guild, &delay, &title, &button, &offline, &mana,
                                                   &taskIcon, &spin, &guildNode.transform()})
                made.transforms.push_back({.name = "", .comp = each});
            made.ChatBubblePrefab = &bubble;
        });
        return sign;
    }
    HUDComponent& Link(Head& head) { return *HUDCanvas::LinkHUDTarget(head, 1); }
    static void LetStepUp(HUDComponent& sign) {
        Text* name = sign.GetComponentText("name");
        name->transform().parent()->sceneObject().AddComponent<NameStepsUp>([&](auto& made) { made.words = name; });
    }
    static float Scale(const HUDComponent& sign) { return sign.transform().localScale().x; }
};

TEST_F(OverheadTest, SecondCanvasMayHaveTemplatesOfTheSameName) {
    SceneObject& second = SceneObject::Create("a scene's own");
    second.AddComponent<HUDCanvas>([](HUDCanvas& made) { made.HUDPrefabIDList = {{1, &Template(), -1}}; });
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
    Link(wolf).SetName("Wolf", false);
    EXPECT_EQ(Link(boar).transform().parent(), &second.transform());
    DestroyImmediate(second);
    SceneObject::Create("one without templates").AddComponent<HUDCanvas>();
    EXPECT_EQ(Link(boar).transform().parent(), &signs->transform());
}

TEST_F(OverheadTest, TemplateWithAnInvalidNameShowsItsOtherParts) {
    SceneObject& bare = SceneObject::Create("Bare");
    Text& guild = SceneObject::Create("GuildNameText", &bare.transform()).AddComponent<Text>();
    UIImage& picture = SceneObject::Create("name", &bare.transform()).AddComponent<UIImage>();
    bare.AddComponent<HUDComponent>(
        [&](HUDComponent& made) { made.transforms = {{.name = "", .comp = &guild}, {.name = "", .comp = &picture}}; });
    SceneObject::Create("canvas").AddComponent<HUDCanvas>(
        [&](HUDCanvas& made) { made.HUDPrefabIDList = {{1, &bare, -1}}; });
    HUDComponent& sign = Link(wolf);
    EXPECT_THAT(world.TakeComplaints(), testing::Each(testing::HasSubstr("needs a text \"name\"")));
    sign.SetName("Wolf", true);
    sign.SetNameColor(gold);
    sign.SetNameVisible(true);
    sign.ShowHPBar(0.5f, false);
    sign.UpdateHPBar(0.4f);
    sign.SetHPBarSprite(nullptr);
    sign.HideHP(false);
    sign.SetGuildText("Pack", "");
    EXPECT_EQ(sign.GetComponentText("GuildNameText")->text(), "Pack");
}

TEST_F(OverheadTest, InvalidPartDoesNotRemoveOthers) {
    SceneObject& sign = SceneObject::Create("Sign");
    const auto part = [&](const char* name) -> SceneObject& { return SceneObject::Create(name, &sign.transform()); };
    Text &name = part("name").AddComponent<Text>(), &guild = part("GuildNameText").AddComponent<Text>();
    Transform& spot = part("spot").transform();
    CSGUIProgressbar& bar = part("progress").AddComponent<CSGUIProgressbar>();
    using enum HUD_ComponentType;
    sign.AddComponent<HUDComponent>([&](HUDComponent& made) {
        made.transforms = {{.name = "", .comp = &bar},
                           {.name = "", .comp = &bar},
                           {.name = "lost", .comp = nullptr, .type = Progress},
                           {.name = "", .comp = &spot, .type = Progress},
                           {.name = "picture", .comp = &spot, .type = CSGUIImage},
                           {.name = "", .comp = &name},
                           {.name = "", .comp = &guild}};
    });
    world.TakeComplaints();
    SceneObject::Create("canvas").AddComponent<HUDCanvas>(
        [&](HUDCanvas& made) { made.HUDPrefabIDList = {{1, &sign, -1}}; });
    for (int life = 0; life < 2; ++life) {
        HUDComponent& made = Link(wolf);
        const std::vector<std::string> told = world.TakeComplaints();
        if (life == 0)
            EXPECT_THAT(told, testing::IsSupersetOf({testing::HasSubstr("\"progress\" is exist!!!!!!!"),
                                                     testing::HasSubstr("\"lost\" refers to nothing")}));
        UseInEveryWay(made, {"progress", "lost", "spot", "picture", "name"});
        made.SetName("Wolf", false);
        made.SetGuildText("Pack", "");
        EXPECT_EQ(made.GetComponentText("name")->text(), "Wolf");
        EXPECT_EQ(made.GetComponentText("GuildNameText")->text(), "Pack");
        EXPECT_TRUE(made.GetComponentProgressbar("progress"));
        made.UnlinkActor();
    }
}

TEST_F(OverheadTest, DisplayFollowsItsTargetWhileItShowsSomething) {
    HUDComponent& sign = Link(wolf);
    Pass(0.1f);
    const Vec3 before = sign.transform().position();
    sign.SetName("Wolf", false);
    wolf.place.x = 3;
    Pass(0.1f);
    const Vec3 expected = GameFrame::UICamera.ScreenToWorldPoint(0, GameFrame::mainCamera()->WorldToScreen(wolf.place));
    EXPECT_NE(before, sign.transform().position());
    EXPECT_NEAR(sign.transform().position().x, expected.x, 1e-3f);
    EXPECT_NEAR(sign.transform().position().y, expected.y, 1e-3f);
    auto& film = SceneObject::Create("a cut-scene's camera").AddComponent<Camera>();
    film.transform().SetPosition(wolf.place - Vec3::forward * 5);
    Pass(0.1f);
    EXPECT_NEAR(sign.transform().position().x, 0, 1e-3f) << "the player sees the wolf in the middle";
    film.SetEnabled(false);
    eye->GetComponent<Camera>()->SetEnabled(false);
    Pass(0.1f);
    EXPECT_NEAR(sign.transform().position().x, expected.x, 1e-3f) << "names stay in place while the camera is off";
    wolf.place.z = -10;
    Pass(0.1f);
    EXPECT_EQ(Scale(sign), 0) << "a target behind the camera must not be shown";
    wolf.place.z = 10;
    sign.SetCull(true);
    EXPECT_EQ(Scale(sign), 0);
    sign.SetVisible(false);
    sign.SetCull(false);
    EXPECT_EQ(Scale(sign), 0);
    sign.SetVisible(true);
    EXPECT_EQ(Scale(sign), 1);
}

TEST_F(OverheadTest, NamesOfCloseCreaturesDoNotOverlap) {
    signs->transform().SetLocalScale(Vec3::one * 0.02f);
    HUDComponent &lower = Link(wolf), &higher = Link(boar);
    lower.SetName("Wolf", false);
    higher.SetName("Boar", false);
    for (HUDComponent* sign : {&lower, &higher}) LetStepUp(*sign);
    const auto height = [](HUDComponent& sign) { return sign.GetComponentsTransform("name")->position().y; };
    const auto step = [&](HUDComponent& sign) { return height(sign) - sign.transform().position().y; };
    boar.place.y += 0.01f;
    Pass(0.5f);
    const float line = float(lower.GetComponentText("name")->fontSize()) * 0.02f;
    EXPECT_GE(height(higher) - height(lower), line * 0.99f);
    EXPECT_EQ(step(lower), 0);
    boar.place.y -= 0.02f;
    Pass(0.5f);
    EXPECT_GE(height(higher) - height(lower), line * 0.99f) << "small movements must not swap the names";
    lower.SetChatDialogue("Grr", 0);
    Pass(0.5f);
    EXPECT_GE(height(lower) - height(higher), line * 0.99f) << "the speech bubble would cover the other's name";
    lower.SetCull(true);
    Pass(0.5f);
    EXPECT_EQ(step(higher), 0) << "the name must return when nothing is in its way";
    lower.SetCull(false);
    wolf.place.x += 5;
    Pass(0.5f);
    EXPECT_EQ(step(lower), 0);
}

TEST_F(OverheadTest, NamesInACrowdStayNearTheirOwners) {
    signs->transform().SetLocalScale(Vec3::one * 0.02f);
    std::vector<Head> crowd(30);
    std::vector<HUDComponent*> all;
    for (size_t i = 0; i < crowd.size(); ++i) {
        crowd[i].place.y += 0.001f * float(i);
        all.push_back(&Link(crowd[i]));
        all.back()->SetName("Wolf", false);
        LetStepUp(*all.back());
    }
    const auto steps = [&] {
        std::vector<float> each;
        for (HUDComponent* sign : all)
            each.push_back(sign->GetComponentsTransform("name")->parent()->localPosition().y);
        return each;
    };
    Pass(2);
    const std::vector<float> settled = steps();
    const float line = float(all[0]->GetComponentText("name")->fontSize());
    EXPECT_GE(std::ranges::max(settled), line * 0.99f);
    EXPECT_LE(std::ranges::max(settled), line * 3.01f);
    for (int i = 0; i < 10; ++i) {  // The camera turns.
        for (Head& each : crowd) each.place += {0.3f, 0.2f, 0};
        Pass(0.05f);
        EXPECT_THAT(steps(), testing::Pointwise(testing::FloatNear(line * 0.05f), settled))
            << "names must keep their lines";
    }
}

TEST_F(OverheadTest, NameComponentOutsideADisplayIsLogged) {
    SceneObject::Create("lost").AddComponent<NameStepsUp>();
    Pass(0.1f);
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("lost: NameStepsUp needs")));
}

TEST_F(OverheadTest, NamesAndBarsFadeOutAfterTheirTime) {
    HUDComponent& sign = Link(wolf);
    Text& name = *sign.GetComponentText("name");
    CSGUIProgressbar& bar = *sign.GetComponentProgressbar("progress");
    sign.SetName("Wolf", true);
    sign.ShowHPBar(0.5f, true);
    EXPECT_EQ(bar.Value(), 50) << "the first value must be set at once";
    Pass(1.4f);
    EXPECT_EQ(name.color().a, 1);
    sign.SetName("Old wolf", true);
    Pass(1.4f);
    EXPECT_EQ(name.text(), "Old wolf") << "a new name must restart the time";
    Pass(0.8f);
    EXPECT_EQ(name.text(), "");
    EXPECT_FALSE(bar.isVisible());
    sign.ShowHPBar(0.25f, false);
    Pass(0.1f);
    EXPECT_GT(bar.Value(), 25) << "later values must be animated";
    Pass(0.5f);
    EXPECT_EQ(bar.Value(), 25);
    sign.ShowHPBar(0, false);
    EXPECT_FALSE(bar.isVisible());
}

TEST_F(OverheadTest, RemovedPartsStayHidden) {
    HUDComponent& sign = Link(wolf);
    sign.SetName("Wolf", false);
    sign.SetDelayTime(90);
    Pass(0.1f);
    EXPECT_THAT(sign.GetComponentText("DelayTime")->text(), testing::StartsWith("00:01:"));
    sign.SetDelayTime(0);
    Pass(0.1f);
    EXPECT_EQ(sign.GetComponentText("DelayTime")->text(), "");

    const SceneObject& title = sign.GetComponentsTransform("title")->sceneObject();
    sign.SetTitle(true, "icon_hero");
    EXPECT_TRUE(title.activeSelf());
    world.TakeComplaints();  // Discards the warning that the icon doesn't exist.
    sign.SetTitle(false, "");
    sign.SetCull(true);
    sign.SetCull(false);
    EXPECT_FALSE(title.activeSelf());
    EXPECT_FALSE(title.GetComponent<UIImage>()->enabled()) << "without a sprite the image would be a white square";
}

TEST_F(OverheadTest, CountdownShowsWithoutAName) {
    HUDComponent& sign = Link(wolf);
    sign.SetDelayTime(90);
    world.Frame(0);
    EXPECT_THAT(sign.GetComponentText("DelayTime")->text(), testing::StartsWith("00:01:30"));
}

TEST_F(OverheadTest, SpeechBubbleClosesAfterItsTime) {
    HUDComponent& sign = Link(wolf);
    sign.SetChatDialogue("Grr", 1);
    Pass(0.5f);
    EXPECT_TRUE(sign.IsChatDialogue());
    Pass(0.9f);
    EXPECT_FALSE(sign.IsChatDialogue());
    sign.SetChatDialogue("Grrr", 0);
    Pass(3);
    EXPECT_TRUE(sign.IsChatDialogue()) << "without a time the bubble must stay";
}

TEST_F(OverheadTest, ReusedDisplayIsReset) {
    HUDComponent& sign = Link(wolf);
    int waves = 0;
    sign.SetName("Wolf", false);
    sign.SetNameColor(Color::red);
    sign.SetNameVisible(false);
    sign.ShowHPBar(0.5f, false);
    sign.SetHPBarSprite(Sprite::Make(&Texture::white()).get());
    sign.SetChat("Grr");
    sign.SetHUDOccluded(true);
    sign.SetComponentText("GuildNameText", "Pack");
    sign.SetTitle(true, "icon_hero");
    world.TakeComplaints();  // Discards the warning that the icon doesn't exist.
    sign.SetComponentBtnListner("Wave", [&] { ++waves; });
    sign.UnlinkActor();
    HUDComponent& next = Link(boar);
    ASSERT_EQ(&next, &sign);
    const Text& name = *next.GetComponentText("name");
    EXPECT_EQ(fmt::format("{} {} {} {} {}", name.text(), next.GetComponentText("GuildNameText")->text(),
                          next.GetComponentProgressbar("progress")->isVisible(), next.IsChatDialogue(),
                          name.transform().localScale().x),
              "  false false 1");
    EXPECT_EQ(name.color(), gold);
    EXPECT_FALSE(next.GetComponentsTransform("title")->GetComponent<UIImage>()->enabled());
    EXPECT_EQ(next.GetComponentProgressbar("progress")->progressImage->sprite(), nullptr);
    next.GetComponentsTransform("Wave")->GetComponent<Button>()->onClick.Fire();
    EXPECT_EQ(waves, 0);
}

TEST_F(OverheadTest, NewDisplayHasNoBarBeforeItsFirstValue) {
    HUDComponent& sign = Link(wolf);
    sign.SetName("Wolf", false);
    const Transform& bar = sign.GetComponentProgressbar("progress")->transform();
    EXPECT_EQ(bar.localScale().x, 0);
    sign.ShowHPBar(0.5f, false);
    EXPECT_EQ(bar.localScale().x, 1);
}

// Two displays are used, returned to the pool and used again. The first has shown every part before, the second only a
// speech bubble. Now both must look the same.
TEST_F(OverheadTest, ReusedDisplayShowsNothingOfItsLastCreature) {
    HUDComponent &used = Link(wolf), &idle = Link(boar);
    idle.SetChat("Hello");  // creates the speech bubble's object, which reused displays keep
    UseInEveryWay(used, {"name", "progress", "GuildNameText", "DelayTime", "title", "Wave", "mpProgress", "offlineText",
                         "taskIcon", "GuildNode", "spin"});
    Pass(0.3f);
    for (HUDComponent* each : {&idle, &used}) each->UnlinkActor();
    Link(wolf);
    Link(wolf);
    ASSERT_TRUE(used.isSpawned() && idle.isSpawned());
    const auto compare = [&](const char* when) {
        EXPECT_EQ(Differences(SeenOf(used.sceneObject()), SeenOf(idle.sceneObject())), "") << when;
    };
    compare("as it comes");
    for (HUDComponent* each : {&idle, &used}) {
        each->SetName("Wolf", false);
        each->ShowHPBar(0.5f, false);
    }
    Pass(0.3f);
    compare("later");
    world.TakeComplaints();  // Discards the warnings about missing icons.
}

TEST_F(OverheadTest, DisplaysWorkWithoutALocalPlayer) {
    LocalPlayer::SetTransform(nullptr);
    HUDComponent& sign = Link(wolf);
    sign.SetName("Wolf", false);
    wolf.place.x = 3;
    Pass(0.1f);
    const Vec3 expected = GameFrame::UICamera.ScreenToWorldPoint(0, GameFrame::mainCamera()->WorldToScreen(wolf.place));
    EXPECT_NEAR(sign.transform().position().x, expected.x, 1e-3f);
}

TEST_F(OverheadTest, LowMemoryKeepsTheDisplayTemplates) {
    HUDCanvas::UnLinkActor(Link(wolf));
    PoolManager::ForceClearDespawned(true, {});  // The client calls this when a phone runs out of memory.
    Pass(1);
    EXPECT_TRUE(HUDCanvas::LinkHUDTarget(wolf, 1));
}

TEST_F(OverheadTest, DisplayOfTheClosestTargetIsOnTop) {
    Head far, near;
    far.camera = 400;
    near.camera = 9;
    HUDComponent *first = &Link(near), *second = &Link(far), *third = &Link(wolf);
    for (HUDComponent* each : {first, second, third}) each->SetName("x", false);
    Pass(1.1f);
    EXPECT_GT(first->transform().siblingIndex(), third->transform().siblingIndex());
    EXPECT_GT(third->transform().siblingIndex(), second->transform().siblingIndex());
}

TEST_F(OverheadTest, DisplayOfADestroyedTargetIsReturned) {
    Register<Tree>("Tree");
    Tree& tree = SceneObject::Create("tree").AddComponent<Tree>();
    HUDComponent& sign = *HUDCanvas::LinkHUDTarget(tree, 1);
    sign.SetName("Tree", false);
    DestroyImmediate(tree.sceneObject());
    Pass(0.1f);
    EXPECT_FALSE(sign.isSpawned());
}

}  // namespace
}  // namespace client
