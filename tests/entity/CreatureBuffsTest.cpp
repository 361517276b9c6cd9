// Adding, changing and removing buffs, and how listeners, scripts and conditions react.
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/models/BufferModel.h"
#include "client/entity/world/EntityBuffManager.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Writes each callback down as a short text, so that a test can compare both the kind and the
// order of the notifications in one expectation.
struct Bar : IEntityBuffEventListener {
    std::vector<std::string> heard;
    // Empties the log while returning it, so each expectation sees only what was heard since the
    // previous one.
    std::vector<std::string> Take() { return std::exchange(heard, {}); }
    std::function<void()> onAdd;
    void OnInitBuff(const std::vector<Buff>* buffs) override {
        // A null list is written as "-1 buffs", which keeps it apart from an empty list, "0
        // buffs".
        heard.push_back(fmt::format("{} buffs", buffs ? int(buffs->size()) : -1));
    }
    void OnAddBuff(const Buff& buff) override {
        heard.push_back(fmt::format("new {}", buff->id));
        // Runs after the entry is written, so a handler that unregisters this listener still
        // leaves the "new" entry behind.
        if (onAdd) onAdd();
    }
    void OnUpdateBuff(const Buff& buff) override { heard.push_back(fmt::format("changed {}", buff->id)); }
    void OnRemoveBuff(const Buff& buff) override { heard.push_back(fmt::format("gone {}", buff->id)); }
    void OnClearBuff(bool entityRemoved) override { heard.push_back(entityRemoved ? "all gone with it" : "all gone"); }
};

struct CreatureBuffsTest : testing::Test {
    ManagedWorld world;
    Creature& wolf = world.Spawn(TYPE_MONSTER, {34, 0, 32});
    Bar bar;

    // The tables must exist before Config and Effect add rows to them. Registering the listener
    // reports the present buffs at once, so the log of every test starts with "0 buffs" until it
    // is taken.
    CreatureBuffsTest() {
        TableOf<buffconfig>().CreateData(0);
        TableOf<buff_effect_extra_prop>().CreateData(0);
        BufferModel::Instance().StartupApplication();
        EntityBuffManager::Instance().AddEntityBuffEventListener(wolf.handle(), bar);
    }
    // The body of a destructor runs before the members are destroyed, so the manager that knows
    // bar is released while bar and world still exist.
    ~CreatureBuffsTest() {
        EntityBuffManager::Release();
        BufferModel::Release();
    }
    // Adds a row to the buff table. The callback must run before DoneRead, so that the row is
    // completed with the values the test has set. The returned reference is to the row in the
    // table, as the local one has been moved from.
    buffconfig& Config(int id, const std::function<void(buffconfig&)>& more = {}) {
        buffconfig row;
        row.id = id;
        if (more) more(row);
        row.DoneRead("");
        return *TableOf<buffconfig>().Add(std::move(row));
    }
    // The type is the row's id, and it is matched with the effect number passed to Buff: Effect(4,
    // ...) describes what Buff(1, 7, 4) does.
    void Effect(int type, bool disableSelection, int abnormalFlag) {
        buff_effect_extra_prop row;
        row.id = type;
        row.disableSelection = disableSelection;
        row.abnormalFlag = abnormalFlag;
        TableOf<buff_effect_extra_prop>().Add(std::move(row));
    }
    // Derives the reset time from the handle so that buffs can be told apart: handle 1 gives 1000
    // and handle 2 gives 2000. An effect of 0 means that the buff gets no effect at all.
    static CreatureBuffs::Buff Buff(int64_t handle, int id, uint8_t effect = 0) {
        auto buff = otherPlayerbufferStruct::Create();
        buff->buff_handle = handle;
        buff->id = id;
        buff->reset_time = handle % 100 * 1000;
        if (effect) buff->effects = {{effect, 0, 0}};
        return buff;
    }
};

TEST_F(CreatureBuffsTest, ListenersAreNotifiedOfEachBuff) {
    EXPECT_THAT(bar.Take(), ElementsAre("0 buffs"));
    EXPECT_EQ(CreatureBuffs::GetBuffStatus(wolf, 7), -1);
    EXPECT_FALSE(wolf.FindModule<CreatureBuffs>()) << "a query must not create the module";
    Config(7, [](buffconfig& row) { row.buffType = 3; });
    Config(8, [](buffconfig& row) { row.buffType = 3; });
    EXPECT_EQ(wolf.buffs().AddBuffer(Buff(1, 7)), 0);
    EXPECT_EQ(wolf.buffs().AddBuffer(Buff(2, 8)), 0);
    // Handle 1 is already taken by buff 7. The handle identifies the buff, so this one replaces it
    // in place: the result is 1 instead of 0, and listeners hear "changed 8" instead of "new 8".
    EXPECT_EQ(wolf.buffs().AddBuffer(Buff(1, 8)), 1);
    EXPECT_THAT(bar.Take(), ElementsAre("new 7", "new 8", "changed 8"));
    EXPECT_THAT(CreatureBuffs::GetAllBuffInfo(wolf, 8), ElementsAre(1000, 2000));
    // Removes by buffType, which rows 7 and 8 share. Both remaining buffs have id 8 by now, hence
    // two equal entries.
    wolf.buffs().RemoveOneTypeBuffer(3);
    EXPECT_THAT(bar.Take(), ElementsAre("gone 8", "gone 8"));
    // With no buffs left, clearing must stay silent; it is reported only after the client buff
    // below gave it something to clear.
    wolf.buffs().RemoveAllBuffer(false);
    EXPECT_THAT(bar.Take(), IsEmpty());
    wolf.buffs().AddClientBuff(7);
    wolf.buffs().RemoveAllBuffer(false);
    EXPECT_THAT(bar.Take(), ElementsAre("new 7", "all gone"));

    // The listener unregisters itself in the middle of a notification, so the manager has to cope
    // with its listeners changing while it calls them. Buff 99 is then no longer heard.
    bar.onAdd = [&] { EntityBuffManager::Instance().RemoveEntityBuffEventListener(wolf.handle(), bar); };
    wolf.buffs().AddBuffer(Buff(3, 7));
    wolf.buffs().AddBuffer(Buff(4, 99));  // Buff 99 has no table row, but is added all the same.
    EXPECT_THAT(bar.Take(), ElementsAre("new 7"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("42"));
    // A buff that is present gives 0 here, and one that is absent gives -1, the same answer as for
    // a creature without the module.
    EXPECT_EQ(CreatureBuffs::GetBuffStatus(wolf, 99), 0);
    EXPECT_EQ(CreatureBuffs::GetBuffStatus(wolf, 98), -1);
}

TEST_F(CreatureBuffsTest, ScriptsAreNotifiedOfTheBuffsTheyCareAbout) {
    Config(7);
    Config(8);
    // Only id 7 is listed, so buff 8 must not reach the script. The lookup belongs to the entity
    // type and not to this wolf, which is why the test resets it at the end.
    world.Options(TYPE_MONSTER).buff_lua_should_care_lookup.emplace({7});
    wolf.SetLuaTable(world.Script(R"(
        heard = ""
        return {OnBuffEvent = function(self, ...) heard = heard .. table.concat({...}, " ") .. "; " end}
    )"));
    // Needs more than 32 bits, and Lua would print it with an exponent if it arrived as a
    // floating-point number. The expected text therefore proves that the handle stays a 64-bit
    // integer on its way to the script.
    const int64_t big = int64_t(1) << 60;
    auto buff = Buff(big, 7);
    buff->level = 2;
    buff->reset_time = 500;
    buff->src_handle = 5;
    wolf.buffs().AddBuffer(buff);
    wolf.buffs().AddBuffer(Buff(1, 8));
    wolf.buffs().RemoveBuffer(big, true);
    world.scripts.Run("function Heard() return heard end");
    // Adding passes 1, handle, id, level, reset time and source handle; removing passes -1 and
    // just the handle and id.
    EXPECT_EQ(world.scripts.Function("Heard").Call<std::string>(), fmt::format("1 {} 7 2 500 5; -1 {} 7; ", big, big));
    world.Options(TYPE_MONSTER).buff_lua_should_care_lookup.reset();
}

TEST_F(CreatureBuffsTest, RestrictionSharedByTwoBuffsEndsWithTheLastOne) {
    Config(7, [](buffconfig& row) { row.disableTurn = 1; });
    Effect(4, true, 0);
    wolf.buffs().AddBuffer(Buff(1, 7, 4));
    wolf.buffs().AddBuffer(Buff(2, 7, 4));
    // The second buff still has the same effect and the same disableTurn, so neither restriction
    // may be lifted yet. Simply clearing the flags on each removal would fail here.
    wolf.buffs().RemoveBuffer(1, true);
    EXPECT_FALSE(wolf.IsSelectable());
    EXPECT_FALSE(wolf.SupportChangeDirAnimation);
    wolf.buffs().RemoveBuffer(2, true);
    EXPECT_TRUE(wolf.IsSelectable());
    EXPECT_TRUE(wolf.SupportChangeDirAnimation);

    // Both buffs have effect 4 and differ only in disableTurn. Once handle 1 is gone, turning
    // depends on the value 2 alone.
    Config(8, [](buffconfig& row) { row.disableTurn = 2; });
    wolf.buffs().AddBuffer(Buff(1, 7, 4));
    wolf.buffs().AddBuffer(Buff(2, 8, 4));
    wolf.buffs().RemoveBuffer(1, true);
    EXPECT_TRUE(wolf.SupportChangeDirAnimation) << "a value of 2 must not forbid turning";
}

}  // namespace
}  // namespace client
