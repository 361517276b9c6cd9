#include "client/entity/creature/ScriptedEntity.h"

#include "client/frame/MsgDispatcher.h"
#include "tests/entity/EntityTestWorld.h"
#include "tests/entity/SignStandIn.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum eHUD_DisplayFlag;

// Records the callbacks that reach the C++ client.
struct Watched : Creature {
    std::vector<std::string> done;
    std::vector<std::string> TakeDone() { return std::exchange(done, {}); }
    void OnStateChange(int now, int old) override { done.push_back(fmt::format("state {} {}", now, old)); }
    BOOST_DESCRIBE_CLASS(Watched, (Creature), (), (), ())
};

struct ScriptedEntityTest : testing::Test {
    EntityTestWorld world;
    Watched& wolf;

    ScriptedEntityTest() : wolf((void(Register<Watched>("Watched")), world.Create<Watched>())) {}
    entity_attr& record() { return *wolf.EntityAttr(); }
    std::string Heard() {
        world.scripts.Run("heard, said = table.concat(said or {}, ' '), {}");
        return world.scripts.Function("tostring")
            .Call<std::string>(world.scripts.Table("_G").Get<std::string>("heard"));
    }
};

constexpr const char* everything = R"(
    said = {}
    local function say(name) return function(self, ...)
        table.insert(said, name)
        for _, each in ipairs{...} do table.insert(said, tostring(each)) end
        return answer or 0
    end end
    local all = {}
    for _, name in ipairs{'OnRemove', 'OnAttrChange', 'OnEntityEvent', 'OnCommandMoveStop'} do all[name] = say(name) end
    return all)";

}  // namespace

TEST_F(ScriptedEntityTest, AttributeChangesGoToTheScriptFirst) {
    record().SetInt(creature_def::P_STATE, 3, true);
    EXPECT_THAT(wolf.TakeDone(), IsEmpty()) << "without a script table there must be no callback";
    world.Options(TYPE_MONSTER).SetAttrChangeLuaEvent(std::vector<int>{creature_def::P_STATE});
    wolf.SetLuaTable(world.Script(everything));
    record().SetInt(creature_def::P_STATE, 5, true);
    EXPECT_EQ(Heard(), "OnAttrChange 48 5 3");
    EXPECT_THAT(wolf.TakeDone(), ElementsAre("state 5 3"));
    world.scripts.Set("answer", 1);
    record().SetInt(creature_def::P_STATE, 6, true);
    EXPECT_THAT(wolf.TakeDone(), IsEmpty()) << "the script has handled the change";
    record().SetInt(creature_def::P_SPEED, 250, true);
    EXPECT_EQ(Heard(), "OnAttrChange 48 6 5") << "this attribute isn't sent to scripts";
    EXPECT_EQ(wolf.MoveSpeed(), 2.5f);
    wolf.SetAttrShouldSendToLua(creature_def::P_HP);
    record().SetULong(creature_def::P_HP, 9, true);
    EXPECT_THAT(Heard(), HasSubstr("OnAttrChange 9"));

    // An error in the script must not stop the C++ callback.
    world.scripts.Run("made.OnAttrChange = function() error('oops') end");
    wolf.SetLuaTable(world.scripts.Table("made"));
    record().SetInt(creature_def::P_STATE, 7, true);
    EXPECT_THAT(wolf.TakeDone(), ElementsAre("state 7 6"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("oops")));
}

TEST_F(ScriptedEntityTest, BoundScriptTableGetsEventsUntilTheEntityIsRemoved) {
    wolf.SetLuaTable(world.Script(everything));
    wolf.OnEntityEvent(eEntityEvent::eRegionChange, 4, 5);
    wolf.OnCommandEnd(3);
    EXPECT_EQ(Heard(), "OnEntityEvent 3 4 5");
    // The wolf's script table lacks OnCommandEnd, which disables this event for all creatures of its kind.
    Creature& other = world.Create();
    other.SetLuaTable(world.Script("return {OnCommandEnd = function() end}"));
    EXPECT_FALSE(other.GetLuaMethodTable()->Callable(EntitySystem::ScriptedEntity::OnCommandEnd_i));
    wolf.OnRemoveEvent();
    wolf.OnRemoveEvent();
    EXPECT_EQ(Heard(), "OnRemove");
    EXPECT_EQ(wolf.GetLuaMethodTable(), nullptr);
    EXPECT_THROW(world.Create(TYPE_PET).SetLuaTable(world.Script("return {}")), KeyNotFound);

    auto old = CountedPtr<entity_attr>(&record());
    wolf.SetLuaTable(world.Script(everything));
    wolf.InitWithAttr(EntityAttribute::Get<monster_attr>());
    old->SetInt(creature_def::P_SPEED, 100, true);
    EXPECT_EQ(wolf.MoveSpeed(), EntityDefines::DEFAULT_MOVESPEED) << "changes of the old record must have no effect";
}

TEST_F(ScriptedEntityTest, NameAndHealthBarFollowTheirDisplayFlags) {
    std::vector<Ref<Sign>> signs;
    Sign::Provide(signs);
    wolf.SetHUDName("new", false);
    signs.at(0)->Take();
    record().SetULong(creature_def::P_MAXHP, 100);
    record().SetULong(creature_def::P_HP, 100);
    wolf.SetEntityName("Wolf");
    const std::string name = "name Wolf true";
    struct {
        eHUD_DisplayFlag flag;
        bool harmed, selected;
        std::vector<std::string> done;
    } cases[] = {{eNever, true, true, {}},
                 {eAlways, true, false, {"hp 0.5 false"}},
                 {eOnHarm, false, false, {"hp now 0.5"}},
                 {eOnHarm, true, false, {name, "hp 0.5 true"}},
                 {eOnChangeHP, false, false, {name, "hp 0.5 true"}},
                 {eOnSelect, true, false, {}},
                 {eOnSelect, false, true, {"hp 0.5 false"}},
                 {eOnSelect_OnHarm, true, false, {name, "hp 0.5 true"}},
                 {eOnSelect_OnHarm, true, true, {"hp 0.5 false"}},
                 {eOnSelect_OnHarm, false, false, {"hp now 0.5"}},
                 {eOnSelect_OnChangeHP, false, false, {name, "hp 0.5 true"}}};
    for (auto& each : cases) {
        wolf.HUD_Name_DisplayFlag = wolf.HUD_HP_DisplayFlag = each.flag;
        wolf.m_IsSelected = each.selected;
        if (each.harmed) wolf.MarkDisplayHP();
        wolf.OnHPChange(50, 100);
        EXPECT_EQ(signs[0]->Take(), each.done) << int(each.flag) << each.harmed << each.selected;
    }
    wolf.HUD_Name_DisplayFlag = eOnSelect;
    wolf.HUD_HP_DisplayFlag = eNever;
    wolf.OnSelected();
    wolf.OnDeselected();
    EXPECT_THAT(signs[0]->Take(), ElementsAre("name Wolf false", "name  false"));

    // A table row holds the options for all monsters, and different ones for monsters with the id 7.
    entity_hud_option option;
    option.id = TYPE_MONSTER;
    option.name_flag = option.hp_flag = int(eAlways);
    option.entity_dict[7].hp_flag = int(eNever);
    TableOf<entity_hud_option>().Add(option);
    wolf.RefreshHUDDisplay(true);
    EXPECT_THAT(signs[0]->Take(), ElementsAre("name Wolf false", "hp 1 false")) << "name and bar must stay hidden";
    auto seven = EntityAttribute::Get<monster_attr>();
    seven->set_type(TYPE_MONSTER);
    seven->set_id(7);
    wolf.InitWithAttr(seven);
    wolf.SetupHUDFlags();
    EXPECT_EQ(wolf.HUD_HP_DisplayFlag, eNever);
    Sign::ProvideNone();
}

TEST_F(ScriptedEntityTest, EntityIsSelectableOnlyIfNothingForbidsIt) {
    std::vector<std::string> told;
    std::function<void()> then;
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_ENTITY_UNSELECTABLE, {[&](const MsgDispatcher::Parms& parms) {
                                        told.push_back(parms[0].As<Component*>()->name());
                                        if (then) std::exchange(then, nullptr)();
                                    }});
    EXPECT_TRUE(wolf.IsSelectable());
    wolf.SetSelectableWithLogic(false);
    wolf.SetSelectableWithLogic(false);
    EXPECT_FALSE(wolf.IsSelectable());
    EXPECT_THAT(told, ElementsAre("entity"));
    wolf.SetSelectableWithLogic(true);
    wolf.TemporaryDisableSelection(0.5f);
    EXPECT_FALSE(wolf.IsSelectable());
    world.Frames(30, 0.02f);
    EXPECT_TRUE(wolf.IsSelectable());

    Creature& other = world.Create();
    then = [&] { other.SetSelectableWithLogic(false); };
    wolf.SetSelectableWithLogic(false);
    MsgDispatcher::Instance().CheckDelay();
    EXPECT_EQ(told.size(), 3u) << "an entity that becomes unselectable during the notification must be reported, too";
    MsgDispatcher::Instance().OnDestroy();
}

}  // namespace client
