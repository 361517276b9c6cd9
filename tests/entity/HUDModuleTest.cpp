// What creatures show in their overhead displays, and when a display is created.
#include "client/entity/looks/HUDModule.h"

#include "client/actor/animation/FlowObject.h"
#include "client/frame/config/OptionInterface.h"
#include "tests/entity/EntityTestWorld.h"
#include "tests/entity/SignStandIn.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct HUDModuleTest : testing::Test {
    EntityTestWorld world;
    std::vector<Ref<Sign>> signs;  // the created displays, oldest first

    HUDModuleTest() { Sign::Provide(signs); }
    ~HUDModuleTest() {
        Sign::ProvideNone();
        OptionInterface::mEntityTypeSupportMPBar.clear();
    }
};

}  // namespace

TEST_F(HUDModuleTest, CreatureWorksWithoutItsFailedDisplay) {
    HUDDisplays::Provide(HUDTypeID::Type2D, [](auto&, int) -> IHUDComponent* { throw NotImplemented("no template"); });
    Creature& wolf = world.Create();
    wolf.SetHUDName("wolf", true);
    EXPECT_FALSE(wolf.sign().HasHUD());
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(testing::HasSubstr("no template")));
}

TEST_F(HUDModuleTest, PlayersCannotSendMarkupToOverheadDisplays) {
    for (int kind : {TYPE_OTHER_PLAYER, TYPE_NPC}) {
        Creature& somebody = world.Create(kind);
        somebody.sign().SetGuildName("<size=600>Foxes", "<b>chief</b>");
        somebody.sign().SetHUDPrefixTMP("<size=9>king", 2, "red");
        somebody.sign().SetChatDialogue("<size=600>hi\n<color=red><b>you</b></color>", 2);
    }
    EXPECT_THAT(signs[0]->Take(), ElementsAre("guild ＜size=600＞Foxes ＜b＞chief＜/b＞", "tmp ＜size=9＞king 2 red",
                                              "says ＜size=600>hi you 2"));
    EXPECT_THAT(signs[1]->Take(), ElementsAre("guild <size=600>Foxes <b>chief</b>", "tmp <size=9>king 2 red",
                                              "says <size=600>hi\n<color=red><b>you</b></color> 2"))
        << "the game's own characters may use markup";
}

TEST_F(HUDModuleTest, OverheadDisplayIsCreatedBySomeSettingsAndAwaitedByOthers) {
    using Say = std::function<void(Creature&)>;
    const std::vector<std::pair<std::string, Say>> bringIt{
        {"name wolf true", [](Creature& wolf) { wolf.SetHUDName("wolf", true); }},
        {"name visible false", [](Creature& wolf) { wolf.sign().SetNameVisible(false); }},
        {"task 3", [](Creature& wolf) { wolf.sign().SetTaskIcon(3); }},
        {"guild Foxes chief", [](Creature& wolf) { wolf.sign().SetGuildName("Foxes", "chief"); }},
        {"active 1", [](Creature& wolf) { wolf.sign().SetHUDActive(1); }},
        {"prefix true a", [](Creature& wolf) { wolf.sign().SetHUDPrefix(true, "a"); }},
        {"tmp a 2 red", [](Creature& wolf) { wolf.sign().SetHUDPrefixTMP("a", 2, "red"); }},
        {"rank true a b c", [](Creature& wolf) { wolf.sign().SetTouXian(true, "a", "b", "c"); }},
        {"title true a", [](Creature& wolf) { wolf.sign().SetTitle(true, "a"); }},
        {"chat a", [](Creature& wolf) { wolf.sign().SetChat("a"); }},
        {"says a 2", [](Creature& wolf) { wolf.sign().SetChatDialogue("a", 2); }},
        {"hp 0.5 true", [](Creature& wolf) { wolf.sign().DisplayHPBar(0.5f, true); }},
        {"visible true", [](Creature& wolf) { wolf.sign().SetHUDVisible(true); }},
        {"occluded true", [](Creature& wolf) { wolf.sign().SetHUDOccluded(true); }}};
    const std::vector<std::pair<std::string, Say>> waitForIt{
        {"name  false", [](Creature& wolf) { wolf.SetHUDName("", false); }},
        {"color 1", [](Creature& wolf) { wolf.sign().SetNameColor(Color::white); }},
        {"name icon a", [](Creature& wolf) { wolf.sign().SetHUDNameIconVal("a"); }},
        {"after name a true", [](Creature& wolf) { wolf.sign().SetHUDAfterNamePrefix("a", true); }},
        {"offline true", [](Creature& wolf) { wolf.sign().SetOfflineText(true); }},
        {"countdown 9", [](Creature& wolf) { wolf.sign().SetMonDelayTime(9); }},
        {"no hp true", [](Creature& wolf) { wolf.sign().HideHPBar(true); }},
        {"hp now 0.5", [](Creature& wolf) { wolf.sign().UpdateHPBar(0.5f); }},
        {"hp sprite none", [](Creature& wolf) { wolf.sign().SetHPBarSprite(nullptr); }},
        {"style hp 2", [](Creature& wolf) { wolf.sign().SetProgressBarStyle("hp", 2); }},
        {"occluded false", [](Creature& wolf) { wolf.sign().SetHUDOccluded(false); }},
        {"culled true", [](Creature& wolf) { wolf.sign().SetHUDCull(true); }},
        {"text a b", [](Creature& wolf) { wolf.sign().SetComponentText("a", "b"); }},
        {"tint a 0.5", [](Creature& wolf) { wolf.sign().SetComponentColor("a", 1, 1, 1, 0.5f); }},
        {"icon a b", [](Creature& wolf) { wolf.sign().SetComponentImageIcon("a", "b"); }},
        {"plays a b true", [](Creature& wolf) { wolf.sign().SetComponentSpriteAnimation("a", "b", true); }},
        {"stops a", [](Creature& wolf) { wolf.sign().StopComponentChildSpriteAnimation("a"); }},
        {"share a 0.5 true", [](Creature& wolf) { wolf.sign().SetComponentProgress("a", 0.5f, true); }},
        {"value a 3", [](Creature& wolf) { wolf.sign().SetComponentProgressValue("a", 3); }},
        {"glides a 3", [](Creature& wolf) { wolf.sign().SetComponentProgressAnimate("a", 3); }},
        {"shows a true", [](Creature& wolf) { wolf.sign().SetComponentVisible("a", true); }},
        {"no effect 5", [](Creature& wolf) { wolf.sign().RemoveHUDEffect(5); }}};

    for (auto& [heard, say] : bringIt) {
        say(world.Create());
        ASSERT_TRUE(signs.back()) << heard;
        EXPECT_THAT(signs.back()->Take(), ElementsAre(heard));
    }
    EXPECT_EQ(signs.size(), bringIt.size());
    for (auto& [heard, say] : waitForIt) {
        Creature& wolf = world.Create();
        say(wolf);
        EXPECT_EQ(signs.size(), bringIt.size()) << heard << " created a display";
    }
    Creature& named = world.Create();
    named.SetHUDName("wolf", false);
    signs.back()->Take();
    for (auto& [heard, say] : waitForIt) {
        say(named);
        EXPECT_THAT(signs.back()->Take(), ElementsAre(heard));
    }
    EXPECT_EQ(named.sign().PlayEffectOnHUD("a", 7, 1, "", 0), 5);
    EXPECT_EQ(world.Create().sign().PlayEffectOnHUD("a", 7, 1, "", 0), -1);
}

TEST_F(HUDModuleTest, HidingAMissingDisplayDoesNotCreateIt) {
    Creature& wolf = world.Create();
    wolf.sign().SetHUDVisible(false);
    wolf.sign().SetHUDCull(false);
    wolf.sign().HideHPBar(true);
    EXPECT_THAT(signs, IsEmpty());
    wolf.SetHUDName("wolf", false);
    EXPECT_THAT(signs.at(0)->Take(), ElementsAre("visible false", "name wolf false"))
        << "the new display must stay hidden";
    wolf.OnDespawn();
    wolf.OnRespawn();
    wolf.InitWithAttr(EntityAttribute::Get<monster_attr>());
    wolf.SetHUDName("wolf", false);
    EXPECT_THAT(signs.at(1)->Take(), ElementsAre("name wolf false")) << "the setting must not affect the next use";

    Creature& asked = world.Create();
    EXPECT_FALSE(asked.AskModule(&HUDModule::IsChatDialogue));
    EXPECT_FALSE(asked.FindModule<HUDModule>()) << "a query must not create the module";
}

TEST_F(HUDModuleTest, BarsShowTheRemainingHealthAndMana) {
    Creature& wolf = world.Create();
    auto& record = dynamic_cast<creature_attr&>(*wolf.EntityAttr());
    wolf.sign().ShowHPBar(false);
    EXPECT_THAT(signs, IsEmpty()) << "the maximum isn't known yet";
    record.set_maxHP(400);
    record.set_hp(100);
    record.set_maxMP(10);
    record.set_mp(5);
    wolf.sign().ShowHPBar(true);
    EXPECT_THAT(signs.at(0)->Take(), ElementsAre("hp 0.25 true"));
    wolf.sign().UpdateMPBar(1);
    EXPECT_THAT(signs[0]->Take(), IsEmpty()) << "this kind of creature has no mana bar";
    OptionInterface::SetEntityTypeSupportMPBar({TYPE_MONSTER});
    wolf.sign().ShowHPBar(false);
    wolf.sign().UpdateMPBar(1);
    EXPECT_THAT(signs[0]->Take(), ElementsAre("hp 0.25 false", "mp 0.5 false", "mp now 1"));
}

TEST_F(HUDModuleTest, CreatureStaysSilentForAWhileAfterSpeaking) {
    Creature& wolf = world.Create();
    wolf.sign().SetChatDialogueCoolTime(3);
    world.Frame(1);
    wolf.sign().SetChatDialogueCoolTime(5);
    for (int second = 0; second < 4; ++second) world.Frame(1);
    EXPECT_TRUE(wolf.sign().IsChatDialogueCool()) << "the latest cool-down must apply";
    world.Frame(1.1f);
    EXPECT_FALSE(wolf.sign().IsChatDialogueCool());

    wolf.sign().SetChatDialogueCoolTime(std::numeric_limits<float>::quiet_NaN());
    world.Frame(0.1f);
    world.Frame(0.1f);
    EXPECT_FALSE(wolf.sign().IsChatDialogueCool());
    wolf.sign().SetChatDialogueCoolTime(5);
    wolf.sign().SetChatDialogue("hello", 1);
    EXPECT_FALSE(wolf.sign().IsChatDialogueCool());
    signs.at(0)->speaks = true;
    EXPECT_TRUE(wolf.sign().IsChatDialogue());
}

TEST_F(HUDModuleTest, OverheadDisplayEndsWithItsCreature) {
    Creature& wolf = world.Create();
    wolf.m_HUDPrefabIndex = 4;
    wolf.SetHUDName("wolf", false);
    wolf.distance2CameraSQ = 9;
    ASSERT_EQ(signs.size(), 1u);
    EXPECT_EQ(signs[0]->prefab, 4);
    EXPECT_EQ(signs[0]->kind, HUDTypeID::Type2D);
    EXPECT_EQ(signs[0]->target->distance2CameraSQ(), 9);
    EXPECT_EQ(signs[0]->target->BillBoardPosition(), wolf.BillBoardPosition());

    wolf.sign().SetChatDialogueCoolTime(5);
    wolf.OnDespawn();
    EXPECT_FALSE(signs[0]->target);
    wolf.SetHUDName("ghost", false);
    EXPECT_EQ(signs.size(), 1u) << "a despawned creature must not create a display";

    wolf.OnRespawn();
    auto record = EntityAttribute::Get<monster_attr>();
    record->set_hud_type(1);
    wolf.InitWithAttr(record);
    EXPECT_FALSE(wolf.sign().IsChatDialogueCool());
    wolf.SetHUDName("wolf", false);
    ASSERT_EQ(signs.size(), 2u);
    EXPECT_EQ(signs[1]->kind, HUDTypeID::Type3D);

    DestroyImmediate(signs[1]->sceneObject());  // The display is destroyed with the map.
    wolf.sign().SetNameColor(Color::white);
    wolf.SetHUDName("wolf", false);
    ASSERT_EQ(signs.size(), 3u);
    DestroyImmediate(wolf.sceneObject());
    EXPECT_FALSE(signs[2]->target);
}

TEST_F(HUDModuleTest, FloatingTreasuresHaveTheirOwnDisplay) {
    auto& treasure = SceneObject::Create("treasure").AddComponent<FlowObject>();
    treasure.m_BillBoardOffset = {0, 1, 0};
    treasure.SetChat("hm");
    treasure.SetChatDialogue("wolves", 3);
    ASSERT_EQ(signs.size(), 1u);
    EXPECT_THAT(signs[0]->Take(), ElementsAre("chat hm", "says wolves 3"));
    EXPECT_EQ(signs[0]->target->BillBoardPosition(), Vec3(0, 1, 0));
    DestroyImmediate(treasure);
    EXPECT_FALSE(signs[0]->target);
}

}  // namespace client
