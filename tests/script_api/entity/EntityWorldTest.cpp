// How scripts control creatures beyond plain operations: values, camps, rules, buffs and detectors.
#include "client/common/components/TransformHook.h"
#include "client/entity/control/PKModeControl.h"
#include "client/entity/culling/EntityCullerSubSystem.h"
#include "client/entity/subsystems/EntityTeleportSubSystem.h"
#include "client/entity/world/EntityEvalFunction.h"
#include "client/files/DataLoader.h"
#include "client/files/RawFile.h"
#include "client/frame/config/GamePath.h"
#include "client/script_api/ResourceHelper.h"
#include "client/script_api/entity/EntityDetector.h"
#include "client/script_api/game/GameTargets.h"
#include "client/script_api/options/HUDOptions.h"
#include "engine/files/Files.h"
#include "tests/entity/SignStandIn.h"
#include "tests/script_api/entity/EntityScripts.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct EntityWorldTest : testing::Test {
    EntityScripts world;
    Creature& wolf = world.Spawn(TYPE_MONSTER, {32, 0, 36});
    EntityWorldTest() {
        world.scripts.Set("id", wolf.objectLookupID);
        world.scripts.Set("wolf", wolf.handle());
        world.scripts.Set("hero", world.hero->handle());
    }
};

TEST_F(EntityWorldTest, SettersReturnTheirNewValue) {
    for (const char* property : {"isClientControl", "disableBuff", "skipFrustumCull", "disableEffect", "IsMoving"})
        EXPECT_TRUE(world.Eval<bool>(fmt::format("E.Creature_{}_set(id, true)", property))) << property;
    for (const char* property : {"attackSpeedRatio", "MoveSpeed", "TurnSpeed", "Dir", "CampValue", "logicState"})
        EXPECT_EQ(world.Eval(fmt::format("E.Creature_{0}_set(id, 7) .. ' ' .. math.floor(E.Creature_{0}(id) + 0.5)",
                                         property)),
                  "7 7")
            << property;
    EXPECT_EQ(world.Eval("E.Creature_TargetDir_set(id, -90) .. ' ' .. E.Creature_TargetDir(id)"), "-90 270");
    EXPECT_EQ(world.Eval("tostring(E.Creature_CurrentAIState(id)) .. E.Creature_RunningMainCommandType(id)"), "nil-1");
    EXPECT_THAT(world.Refusal("E.Creature_MoveSpeed_set(0, 1)"), HasSubstr("Creature_MoveSpeed_set entity not found"));
}

TEST_F(EntityWorldTest, HeroRenamedByAScriptHasTheNewNameAboveHim) {
    std::vector<Ref<Sign>> signs;
    Sign::Provide(signs);
    world.hero->SetHUDName("Anna", false);
    signs.at(0)->Take();
    GameTargets::ChangeMainPlayerName(world.hero->handle(), "Berta");
    EXPECT_EQ(world.hero->EntityAttr()->name(), "Berta");
    EXPECT_THAT(signs.at(0)->Take(), ElementsAre("name Berta false"));
    Sign::ProvideNone();
}

TEST_F(EntityWorldTest, BuffAddedByScriptsStartsAtThatMoment) {
    TableOf<buff_effect_extra_prop>().CreateData(0);
    world.Frames(60, 0.05f);
    world.scripts.Run(R"(handle = E.AddOtherPlayerbufferStructFromJson(id,
        '{"buff_handle": 1, "id": 5, "reset_time": 2000, "effects": [{"type": 4}]}'))");
    EXPECT_EQ(world.Eval<float>("E.Creature_GetBuffRemainTime(id, 5)"), 2);
    EXPECT_EQ(world.Eval<int>("E.Creature_GetBuff(id, handle).effects[1].type"), 4);
    EXPECT_EQ(world.TakeComplaints().size(), 1) << "the buff is in no table";
}

TEST_F(EntityWorldTest, ErrorsForMissingEntitiesKeepTheirTexts) {
    constexpr std::pair<const char*, const char*> errors[]{
        {"E.Creature_SetAlwaysVisible(0, true, true, true, true)",
         "Creature_SetAlwayVisible entity not found or already despawn 0"},
        {"E.Creature_SetPosition2D(0, 1, 1, true)", "Creature_SetPosition2D object not found 0"},
        {"E.Creature_Distance2CurrentTarget(0)", "Creature_Distance2CurrentTarget object not found 0"},
        {"E.Creature_GetThisTransform(0)", "Creature_GetThisTransform object not found 0"},
        {"E.Creature_GetPosition3D(0)", "Creature_GetPosition3D entity not found or already despawn 0"},
    };
    for (auto& [call, text] : errors) EXPECT_THAT(world.Refusal(call), HasSubstr(text));
    constexpr std::pair<const char*, const char*> complaints[]{
        {"E.Creature_IsChatDialogueAvailable(0)", "Creature_IsChatAble unable to find creatue 0"},
        {"E.Creature_CommandAny(0, 1, 1, nil, nil, nil)", "Creature_CommandAny unable to find creatue 0"},
        {"E.Creature_AddBuff(0, 1, 1)", "Creature_AddBuff unable to find creatue 0"},
        {"E.Creature_SetHUDChildProgress(0, 1, 1, 1, 1, true)", "Creature_SetHUDChildProgress object not found 0"},
    };
    for (auto& [call, text] : complaints) {
        world.scripts.Run(call);
        EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr(text)));
    }
}

TEST_F(EntityWorldTest, ScriptsSetTheCampsOfWholeKinds) {
    Creature& stranger = world.Spawn(TYPE_MONSTER, {30, 0, 30});
    world.hero->EntityAttr()->SetLong(50, 4);
    wolf.EntityAttr()->SetLong(50, 4);
    const auto camps = [&] { return fmt::format("{} {}", wolf.campValue(), stranger.campValue()); };
    world.scripts.Run("E.SetEntityCampValue(1, 0, 50, 0, true, 11, true, 22)");
    EXPECT_EQ(camps(), "11 22");
    // This call defines that the value 4 means no camp.
    world.scripts.Run("E.SetEntityCampValue(1, 0, 50, 4, true, 33, false, 44)");
    EXPECT_EQ(camps(), "11 22");
    world.scripts.Run(R"(E.SetEntityCampValueWithLuaFunc(1, function(handle, camp)
        if handle ~= wolf then E.KillEntity(handle) end
        return camp + 1
    end))");
    EXPECT_EQ(wolf.campValue(), 12);
    EXPECT_THAT(world.Refusal("E.SetEntityCampValue(1, 2, 50, 0, true, 1, true, 2)"), HasSubstr("knows no mode 2"));
    world.scripts.Set("body", &wolf);
    EXPECT_EQ(world.Eval("tostring(E.CreateSetEntityCampCheckFunc(body, 0, 50, 0)(nil))"), "false");
    EXPECT_EQ(world.Eval<int>("E.PKModeControlGetCampType(id, true)"), 0);
}

TEST_F(EntityWorldTest, ScriptsDefineRulesForEntities) {
    auto& rules = EntityEvalFunction::Instance();
    world.scripts.Run(R"(
        answer = 0.99
        kept = E.EntityEvalFunction_DefineBoolFunction("test_rule", 5, function(handle) return answer end)
        kept = kept .. E.EntityEvalFunction_DefineBoolFunction("test_rule", 3, function() return 1 end)
        E.EntityEvalFunction_DefineInt32Function("test_number", 1, function() return -2.7 end)
        E.EntityEvalFunction_DefineStringFunction("test_text", 1, function(handle) return "is " .. handle end)
        E.EntityEvalFunction_DefineDoubleFunction("test_broken", 1, function() error("broken rule") end))");
    EXPECT_EQ(world.Eval("kept"), "55");
    EXPECT_FALSE(rules.GetEvalFunction<bool>("test_rule")(wolf));
    world.scripts.Run("answer = 1");
    EXPECT_TRUE(rules.GetEvalFunction<bool>("test_rule")(wolf));
    EXPECT_EQ(rules.GetEvalFunction<int>("test_number")(wolf), -2);
    EXPECT_EQ(rules.GetEvalFunction<std::string>("test_text")(wolf), "is " + wolf.stringHandle());
    for (int i = 0; i < 2; ++i) EXPECT_EQ(rules.GetEvalFunction<double>("test_broken")(wolf), 0);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("broken rule")));
}

TEST_F(EntityWorldTest, ScriptsSelectTheAttributeAndBuffChangesTheyAreToldOf) {
    world.scripts.Run("E.SetEntityDataControl(1, {5, 8}, nil) E.SetEntityBuffControl(1, {30}, nil, {4})");
    world.scripts.Run("E.SetEntityBuffControl(1, {31}, nil, nil) E.SetEntityDataControl(1, nil, {9})");
    const entityscriptoptions& options = world.Options(TYPE_MONSTER);
    EXPECT_THAT(options.totable_options, ElementsAre(5, 8));
    EXPECT_THAT(*options.buff_lua_should_care_lookup, testing::UnorderedElementsAre(30, 31));
    EXPECT_TRUE(options.HasAttrChangeLuaEvent(9));
    EXPECT_THAT(world.Refusal("E.SetEntityDataControl(77, nil, nil)"), HasSubstr("kind 77"));
}

TEST_F(EntityWorldTest, OptionsSetByScriptsSurviveAReloadOfTheTables) {
    ScratchFolder folder;
    GamePath::writablePath = folder.path().string();
    const auto empty = [&]<class Row>(std::type_identity<Row>) {
        RawFile file;
        file.StartWrite(64);
        file.MaxKeys = Row::MAXKEY;
        file.CRC = Row::CRC;
        file.WriteHeader();
        WriteAtomically(folder / "inject" / (std::string(Row::URL) + ".bytes"), file.written());
    };
    empty(std::type_identity<entityscriptoptions>());
    empty(std::type_identity<entity_hud_option>());
    DataLoader::InitInjection();
    entity_hud_option signs;
    signs.id = TYPE_MONSTER;
    TableOf<entity_hud_option>().Add(signs);

    world.scripts.Run("E.SetEntityDataControl(1, {5, 8}, {9})");
    HUDOptions::ChangeHUDOption(TYPE_MONSTER, 2, 5, true);
    ResourceHelper::ReloadRawData(entityscriptoptions::URL);
    ResourceHelper::ReloadRawData(entity_hud_option::URL);
    world.TakeComplaints();  // Discards the warning about the use of loose files.
    EXPECT_THAT(world.Options(TYPE_MONSTER).totable_options, ElementsAre(5, 8));
    EXPECT_TRUE(wolf.HasAttrChangeLuaEvent(9));
    const entity_hud_option* kept = FindRow<entity_hud_option>(TYPE_MONSTER);
    EXPECT_TRUE(kept && kept->overriding && kept->name_flag == 5);
}

TEST_F(EntityWorldTest, ScriptsLetCreaturesCarryOthersAndRedirectTeleports) {
    buffconfig row;
    row.id = 7;
    row.jsonData = R"({"hookHP": "saddle"})";
    row.DoneRead("");
    TableOf<buffconfig>().Add(std::move(row));
    auto& saddle = SceneObject::Create("saddle", &world.hero->transform()).AddComponent<TransformHook>();
    world.scripts.Run("E.HookCreatureByAddQueue(hero, 0, wolf, 0, 7)");
    world.Frame(0.04f);
    EXPECT_EQ(saddle.targetNode(), &wolf.transform());
    EXPECT_FALSE(world.Eval<bool>("E.UnHookCreature(hero, 7)"));
    EXPECT_EQ(saddle.targetNode(), nullptr);
    world.scripts.Run("E.HookCreatureByAddQueue(hero, 0, wolf, 0, 7) E.UnHookAll(hero, 0, 0)");
    world.Frame(0.04f);
    EXPECT_EQ(saddle.targetNode(), nullptr);

    world.scripts.Run(R"(E.EntityManager_OnEntityTeleport(function(handle, action, x, z, direction, kind)
        if handle == wolf then return {action, x + 100, z, direction, kind} end
    end))");
    auto& teleports = *world.entities->SubSystem<EntityTeleportSubSystem>();
    teleports.HandleEntityTeleport(wolf.handle(), {.x = 1000, .z = 1200});
    EXPECT_EQ(wolf.GetPosition2D(), Vec2(11, 12));
    world.scripts.Run("E.EntityManager_OnEntityTeleport(nil)");
    EXPECT_FALSE(EntityTeleportSubSystem::entityTeleportCallback);
}

TEST_F(EntityWorldTest, DetectorsReportEntitiesThatComeAndGo) {
    world.scripts.Set("Start", Delegate<uint32_t(int64_t, float, float, float, ScriptFunction, std::vector<int>)>(
                                   EntityDetector::StartCheck));
    EXPECT_EQ(world.Eval<int>("Start(hero, 0.5, 5, 0, print, {1, 7})"), 0);  // There is no detector yet.
    SceneObject::Create("detector").AddComponent<EntityDetector>();
    wolf.EntityAttr()->SetLong(entity_def::P_ID, 7);
    wolf.SetEntityAttr(wolf.EntityAttr());
    world.scripts.Run(R"(
        log = ''
        key = Start(hero, 0.5, 5, 2, function(what, handle, id, way) log = log .. what .. ':' .. (way or '') .. ' ' end,
                    {1, 7}))");
    world.Frame(0.3f);
    EXPECT_EQ(world.Eval("log"), "");
    world.Frame(0.3f);
    EXPECT_EQ(world.Eval("log"), "1:2 ");
    wolf.transform().SetPosition({32, 0, 38});
    world.Frames(3, 0.3f);
    EXPECT_EQ(world.Eval("log"), "1:2 -1: ");
    wolf.transform().SetPosition({32, 0, 36});
    world.Frames(2, 0.3f);
    world.Remove(wolf);
    world.Frames(3, 0.3f);
    EXPECT_EQ(world.Eval("log"), "1:2 -1: 1:2 -1: ");
    EXPECT_THAT(world.Refusal("Start(hero, 1, 1, 0, print, {2})"), HasSubstr("kind 0 or 1, not 2"));
    EntityDetector::StopCheck(world.Eval<uint32_t>("key"));
}

}  // namespace
}  // namespace client
