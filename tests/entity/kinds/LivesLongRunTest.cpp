// Creatures of all kinds come, act, are acted on and go, in any order, also from inside the calls that tell of it. At
// the end nobody is left behind.
#include "client/action/command/AnyCommand.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/kinds/Pet.h"
#include "client/gamestate/ai/AIMachines.h"
#include "engine/math/Random.h"
#include "tests/entity/kinds/KindsWorld.h"

namespace client {
namespace {

struct LivesLongRunTest : testing::Test {
    KindsWorld world;
    Random chance{uint64_t(23 + testing::UnitTest::GetInstance()->random_seed())};  // others when shuffled
    std::map<std::string, int> effective;  // how often each step changed something
    int depth = 0;

    LivesLongRunTest() {
        ProvideAIMachines();
        for (int id : {1, 2, 10, 20, 50, 60, 100, 2001}) world.Behaviour(id);
        world.AddEffect(9, world.AddTemplate<ParticleSystemLoopController>("glow"));
        TableOf<pet_common_config>().CreateData(0);
        world.MonsterType(1).cankickout = 1;
        world.MonsterRow(7,
                         "{monsterType = 1, volume = 2, delayRemove = 500, deadBehavior = 60, bornBehavior = 50, "
                         "footEffect = 9, moveSpeed = 300}");
        world.scripts.SetFunction("Disturb", [](lua_State*) {
            if (now->depth < 3 && now->chance.Range(0, 6) == 0) now->Disturb();
            return 0;
        });
        world.scripts.Run(R"(for _, event in ipairs{"OnRemove", "OnAbnormalChange", "OnCommandStop", "OnCommandEnd",
                                 "OnCommandMoveStop", "OnEntityEvent", "OnTeleportEvent", "OnAttrChange"} do
                                 listener[event] = function() Disturb() end
                             end)");
        now = this;
    }
    static inline LivesLongRunTest* now = nullptr;

    float Place() { return chance.Range(20.0f, 44.0f); }
    Creature* Any() {
        std::vector<Creature*> all;
        for (auto& [handle, creature] : world.entities->entities())
            if (creature && creature.get() != &world.player) all.push_back(creature.get());
        return all.empty() ? nullptr : all[size_t(chance.Range(0, int(all.size())))];
    }

    bool Come() {
        if (world.entities->entities().size() > 40) return false;
        static constexpr int kinds[] = {TYPE_MONSTER,  TYPE_HUMAN_MONSTER, TYPE_NPC,        TYPE_COLLECTABLE, TYPE_OBJ,
                                        TYPE_TELEPORT, TYPE_PET,           TYPE_PLAYER_PET, TYPE_OTHER_PLAYER};
        const int kind = kinds[chance.Range(0, int(std::size(kinds)))];
        auto fill = [&](auto& record) {
            const Creature* owner = chance.Range(0, 2) ? &world.player : Any();
            record.set_id(7);
            record.set_body(kind == TYPE_OBJ || kind == TYPE_TELEPORT ? 9 : 0);
            record.set_owner(kind == TYPE_PLAYER_PET ? world.player.handle() : owner ? owner->handle() : 0);
            record.set_is_robot(chance.Range(0, 4) == 0);
            record.set_entity_ai_state(chance.Range(0, 3) == 0 ? 1 << 8 : chance.Range(0, 3));
        };
        const Vec3 place{Place(), 0, Place()};
        kind == TYPE_OTHER_PLAYER ? world.MakePerson(kind, place, fill) : world.Make(kind, place, fill);
        return true;
    }
    bool Go(Creature& who) {
        const int64_t handle = who.handle();
        world.Remove(who, chance.Range(0, 2) ? 0 : 0.3f);
        return !world.entities->FindEntity(handle);
    }
    bool SetHealth(Creature& who, uint64_t health) {
        const uint64_t before = who.GetAttrULong(creature_def::P_HP);
        const Ref<Creature> life = &who;
        who.EntityAttr()->SetULong(creature_def::P_HP, health, true);
        if (health == 0 && life && life->EntityAttr()) life->CommandDead(true, 0, world.player.handle());
        return before != health;
    }
    bool ChangeState(Creature& who) {
        constexpr int bits[] = {eEntityState::esStateRide, eEntityState::esBeYingzhi, eEntityState::esStateHide,
                                eEntityState::esStateBattle};
        const int before = who.GetAttrInt(creature_def::P_STATE);
        who.EntityAttr()->SetInt(creature_def::P_STATE, before ^ bits[chance.Range(0, 4)], true);
        return true;
    }
    bool ChooseTarget() {
        const int64_t before = world.player.currentTargetHandle();
        chance.Range(0, 2) ? void(world.player.TargetNextEnemy(0, 1))
                           : void(world.player.ChangeTargetRandomly(true, 0, 0, 0));
        return world.player.currentTargetHandle() != before;
    }
    bool Attack(Creature& who) {
        auto* other = dynamic_cast<Avatar*>(&who);
        if (other) world.player.SetAggressor(*other);
        return other;
    }

    void Disturb() {
        ++depth;
        Creature* who = Any();
        struct Step {
            const char* name;
            std::function<bool()> run;
        };
        const Step steps[] = {
            {"come", [&] { return Come(); }},
            {"come too", [&] { return Come(); }},
            {"go", [&] { return who && Go(*who); }},
            {"die", [&] { return who && SetHealth(*who, 0); }},
            {"live again", [&] { return who && SetHealth(*who, 60); }},
            {"another state", [&] { return who && ChangeState(*who); }},
            {"act", [&] { return who && who->CommandAny(50, 0) > 0 && who->CurrentMainCommand(); }},
            {"walk",
             [&] {
                 return who && who->CommandServerWalk({Place(), 0, Place()}, 1, false) && who->IsWalking();
             }},
            {"stop", [&] { return who && (who->StopAllCommands(), true); }},
            {"teleport", [&] { return who && who->CommandTeleport(Place(), Place(), 0, 50, -1, -1, false); }},
            {"blow", [&] { return who && (who->OnRecvDamage(3), true); }},
            {"target", [&] { return ChooseTarget(); }},
            {"attack", [&] { return who && Attack(*who); }},
            {"sides", [&] {
                 world.player.EntityAttr()->SetInt(creature_def::P_STAND_POINT, chance.Range(0, 3), true);
                 return true;
             }}};
        const Step& step = steps[chance.Range(0, int(std::size(steps)))];
        effective[step.name] += step.run();
        --depth;
    }
};

}  // namespace

TEST_F(LivesLongRunTest, NobodyIsLeftBehind) {
    const int commands = CommandPool::countActive();
    for (int i = 0; i < 6000; ++i) {
        Disturb();
        if (i % 3 == 0) world.Frame(0.05f);
    }
    depth = 3;  // nobody disturbs the end
    world.player.StopAllCommands();
    while (Creature* left = Any()) world.entities->RemoveEntity(left->handle(), 0, true);
    world.Frames(40, 0.1f);
    EXPECT_EQ(ICreature::sLookup().size(), 1u) << "the player";
    EXPECT_EQ(world.effects->EffectObjectCount(), 0);
    EXPECT_EQ(CommandPool::countActive(), commands);
    EXPECT_EQ(world.player.CurrentTarget(), nullptr);
    for (const auto& [step, times] : effective) {
        std::cout << times << " x " << step << "\n";
        EXPECT_GT(times, 0) << step;
    }
    world.TakeComplaints();
}

}  // namespace client
