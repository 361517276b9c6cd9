#include "client/entity/ai/AIStateLua.h"
#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/ai/AITeam.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

std::vector<std::string> done;
std::vector<std::string> TakeDone() {
    return std::exchange(done, {});
}

struct WritingState : AIState {
    using AIState::AIState;
    static inline std::function<void(AIState&)> onAct;
    static inline std::function<bool(AIMessage&)> onMessage;
    using AIState::ChangeState, AIState::ErrorLeaveState, AIState::AwareEnemyInRange, AIState::AwareEnemyAroundRadius;

    void Enter(AIState* old, const AIArgs& args) override {
        done.push_back(fmt::format("{} after {}{}", m_Name, old ? old->GetName() : "nothing",
                                   args.empty() ? "" : " with " + args[0].ToText()));
        AIState::Enter(old, args);
    }
    void Leave(AIState* next) override {
        done.push_back(fmt::format("{} leaves for {}", m_Name, next ? next->GetName() : "nothing"));
        AIState::Leave(next);
    }
    void SelfUpdate() override {
        done.push_back(m_Name + " acts");
        if (onAct) onAct(*this);
    }
    bool OnAIMessage(AIMessage& message) override { return onMessage && onMessage(message); }
};
struct Stubborn : WritingState {
    using WritingState::WritingState;
    bool PreCondition(AIState*, const AIArgs&) override { return false; }
};
struct WritingMachine : AIStateManager {
    void InitStates() override {
        AddState<WritingState>("idle", 0);
        AddState<WritingState>("chase", 0.2f);
        AddState<WritingState>("harm", 0);
        AddState<Stubborn>("panic", 0);
    }
    bool OnRecvAIMessage(const CountedPtr<AIMessage>& message) override {
        m_AIMessages.push_back(message);
        return true;
    }
};

struct AIStateManagerTest : testing::Test {
    ManagedWorld world;
    Creature& pet = world.Spawn(TYPE_PLAYER_PET, {32, 0, 30});
    AIStateManagerGroup& group = *pet.Module<AIStateManagerGroup>();
    WritingMachine& machine = group.AddManager<WritingMachine>();

    AIStateManagerTest() {
        group.AddManager<WritingMachine>();
        group.SetOwner(pet);
        group.ChangeManager(0, true);
        pet.m_AIGroupID = EntityDefines::AIGroupPlayer;
        pet.SetCampValue(EntityDefines::MainPlayerAndPetCampValue);
    }
    ~AIStateManagerTest() override {
        WritingState::onAct = nullptr;
        WritingState::onMessage = nullptr;
        Time::SetRealTime(std::nullopt);
        TakeDone();
    }
    void Think(double realTime) {
        Time::SetRealTime(realTime);
        group.OnUpdate();
    }
    static size_t Listening(int team) { return AIMessageManager::Instance().Team(team).size(); }
    WritingState& State(const char* name) { return static_cast<WritingState&>(*machine.FindState(name)); }
    Creature& Wolf(const Vec3& place, int kind = TYPE_MONSTER) {
        Creature& wolf = world.Spawn(kind, place);
        wolf.SetCampValue(EntityDefines::EnemyNPCValue);
        wolf.InitEntityPropertyForDisplayLogic();
        return wolf;
    }
};

}  // namespace

TEST_F(AIStateManagerTest, StatesChangeAndUpdateAtTheirInterval) {
    EXPECT_TRUE(group.StartAI("idle"));
    EXPECT_FALSE(group.StartAI("idle")) << "this state is active already";
    EXPECT_TRUE(group.ChangeState("chase", {"a reason"}));
    EXPECT_THAT(TakeDone(),
                ElementsAre("idle after nothing", "idle leaves for chase", "chase after idle with a reason"));
    EXPECT_FALSE(group.ChangeState("panic"));
    EXPECT_FALSE(group.ChangeState("evade"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("Unable to find state evade")));
    EXPECT_EQ(machine.CurrentStateName(), "chase");
    EXPECT_THROW(machine.AddState<WritingState>("idle", 0), DuplicateKey);

    TakeDone();
    for (double time : {10.0, 10.1, 10.2, 10.3}) Think(time);
    EXPECT_EQ(TakeDone().size(), 2u) << "expected updates at once and after more than 0.2 s";
    bool isBlocked = true;
    group.SetAIStateEventCallback(0, "chase", {.onPreUpdate = [&] { return isBlocked; }});
    Think(20);
    isBlocked = false;
    Think(20.1);
    EXPECT_THAT(TakeDone(), IsEmpty()) << "a blocked update must count as an update";
}

TEST_F(AIStateManagerTest, StateCallbacksCanChangeOrStopTheAi) {
    group.StartAI("idle");
    group.SetAIStateEventCallback(0, "idle", {.onLeave = [&] { group.ChangeState("harm"); }});
    TakeDone();
    EXPECT_TRUE(group.ChangeState("chase"));
    EXPECT_THAT(TakeDone(),
                ElementsAre("idle leaves for chase", "chase after idle", "chase leaves for harm", "harm after chase"));
    // Two states that keep activating each other must not block the frame.
    group.SetAIStateEventCallback(0, "idle", {.onEnter = [&] { group.ChangeState("harm"); }});
    group.SetAIStateEventCallback(0, "harm", {.onEnter = [&] { group.ChangeState("idle"); }});
    group.ChangeState("idle");
    EXPECT_LT(TakeDone().size(), 40u);

    group.SetAIStateEventCallback(0, "idle", {.onEnter = [] { throw std::runtime_error("a script's"); }});
    group.SetAIStateEventCallback(0, "harm", {.onEnter = [&] { group.StopAI(); }});
    group.ChangeManager(0, true);
    TakeDone();
    EXPECT_TRUE(group.StartAI("idle"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("a script's")));
    EXPECT_EQ(machine.CurrentStateName(), "idle");
    group.ChangeState("harm");
    EXPECT_THAT(TakeDone(), ElementsAre("idle after nothing", "idle leaves for harm", "harm after idle",
                                        "harm leaves for nothing"));
    EXPECT_FALSE(group.enabled);
    EXPECT_EQ(Listening(EntityDefines::AIGroupPlayer), 0u);
}

TEST_F(AIStateManagerTest, ScriptedStateCallsItsFunctions) {
    auto& guard = machine.AddState<AIStateLua>("guard", 0);
    group.StartAI("idle");
    EXPECT_TRUE(group.ChangeState("guard")) << "a state without a precondition must accept the change";
    guard.PreconditionCallback = [](const std::string&, const AIArgs& args) { return !args.empty(); };
    guard.EnterCallback = [](const std::string& before, const AIArgs& args) {
        done.push_back(before + ">guard " + args[0].ToText());
    };
    guard.LeaveCallback = [](const std::string& next) { done.push_back("guard>" + next); };
    guard.SelfUpdateCallback = [&] {
        guard.SelfUpdateCallback = nullptr;
        throw std::runtime_error("a script's");
    };
    group.ChangeState("idle");
    TakeDone();
    EXPECT_FALSE(group.ChangeState("guard"));
    EXPECT_TRUE(group.ChangeState("guard", {7}));
    Think(10);
    Think(11);
    EXPECT_EQ(machine.CurrentState(), &guard);
    group.StopAI();
    EXPECT_THAT(TakeDone(), ElementsAre("idle leaves for guard", "idle>guard 7", "guard>"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("a script's")));
}

// Requests from a state whose machine was stopped must not affect the next machine.
TEST_F(AIStateManagerTest, StoppedStateHasNoFurtherEffect) {
    pet.SetLuaTable(
        world.Script("heard = '' return {OnEntityEvent = function(self, id, why, index) "
                     "heard = heard .. id .. ' ' .. why .. ' ' .. index .. ';' end}"));
    auto heard = [&] { return world.scripts.Table("_G").Get<std::string>("heard"); };
    group.StartAI("idle");
    WritingState::onAct = [&](AIState& state) {
        WritingState::onAct = nullptr;
        group.ChangeManager(1, false);
        group.StartAI("chase");
        static_cast<WritingState&>(state).ChangeState("harm");
        static_cast<WritingState&>(state).ErrorLeaveState();
    };
    Think(10);
    EXPECT_EQ(group.currentAIManagerIndex(), 1);
    EXPECT_EQ(group.currentAIManager()->CurrentStateName(), "chase");
    EXPECT_EQ(machine.CurrentState(), nullptr);
    EXPECT_EQ(heard(), "") << "the state didn't end because of an error";
    group.currentAIManager()->ErrorLeaveState();
    EXPECT_EQ(heard(), "0 4 1;");
    EXPECT_FALSE(group.HasAIRunning());
}

TEST_F(AIStateManagerTest, AiMessagesWaitUntilAnsweredOrExpired) {
    const int free = AIMessage::pool().countActive();
    group.StartAI("idle");
    group.StartAI("idle");
    EXPECT_EQ(Listening(EntityDefines::AIGroupPlayer), 1u);
    auto send = [](double delay) {
        auto message = AIMessageManager::AlarmArea(7, 1);
        message->delay = delay;
        AIMessageManager::Instance().BroadCast(-1, message, nullptr);
    };
    auto pass = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            world.Frame(0.2f);
            group.ForceUpdate();
        }
    };
    int asked = 0;
    WritingState::onMessage = [&](AIMessage&) { return ++asked == 3; };
    send(0);
    send(Time::exactTime() + 1000);
    pass(12);
    EXPECT_EQ(asked, 3);
    EXPECT_EQ(machine.waitingMessages(), 1u) << "only the message that isn't due yet must wait";
    WritingState::onMessage = [&](AIMessage&) { return false; };
    send(0);
    pass(60);
    EXPECT_EQ(machine.waitingMessages(), 1u) << "messages must expire";
    WritingState::onMessage = [&](AIMessage&) {
        group.StopAI();
        return false;
    };
    for (int i = 0; i < 3; ++i) send(0);
    pass(3);
    EXPECT_EQ(machine.waitingMessages(), 0u);
    EXPECT_EQ(AIMessage::pool().countActive(), free);
}

TEST_F(AIStateManagerTest, AiGroupsForgetCreaturesThatChangedGroupOrWereRemoved) {
    group.StartAI("idle");
    pet.m_AIGroupID = EntityDefines::AIGroupOthers;
    group.StartAI("chase");
    EXPECT_EQ(Listening(EntityDefines::AIGroupPlayer), 0u);
    EXPECT_EQ(Listening(EntityDefines::AIGroupOthers), 1u);
    pet.m_AIGroupID = EntityDefines::AIGroupPlayer;
    group.SetAIOption(0, AIDefines::option_aggressive, 2);
    TakeDone();
    world.Remove(pet);
    EXPECT_EQ(Listening(EntityDefines::AIGroupOthers), 0u);
    EXPECT_EQ(machine.CurrentState(), nullptr);
    EXPECT_EQ(machine.GetAIOption(AIDefines::option_aggressive), 0);
    EXPECT_THAT(TakeDone(), IsEmpty()) << "a removed creature must not run its state";
}

TEST_F(AIStateManagerTest, TargetsAreSortedByPreference) {
    struct Case {
        int type;
        std::vector<std::pair<int, float>> hits;  // the kind and distance of each creature that was found
        float first;
    };
    const Case cases[] = {
        {-1, {{TYPE_MONSTER, 5}, {TYPE_OTHER_PLAYER, 2}}, 2},
        {TargetSortFunctionIndex::PreferedTargetMonsterFirst, {{TYPE_OTHER_PLAYER, 2}, {TYPE_MONSTER, 15}}, 15},
        {TargetSortFunctionIndex::PreferedTargetMonsterFirst, {{TYPE_OTHER_PLAYER, 2}, {TYPE_MONSTER, 25}}, 2},
        {TargetSortFunctionIndex::PreferedTargetOtherPlayerFirst, {{TYPE_MONSTER, 2}, {TYPE_OTHER_PLAYER, 15}}, 15},
        {TargetSortFunctionIndex::Unknown3, {{TYPE_MONSTER, 5}, {TYPE_MONSTER, 4}}, 4},
        {-1, {{TYPE_MONSTER, NAN}, {TYPE_MONSTER, 9}, {TYPE_MONSTER, NAN}, {TYPE_MONSTER, 8}}, 8},
    };
    std::map<int, Creature*> kinds;
    for (int kind : {TYPE_MONSTER, TYPE_OTHER_PLAYER}) kinds[kind] = &Wolf({20, 0, 20}, kind);
    for (const Case& each : cases) {
        group.SetPreferedTargetType(each.type);
        std::vector<CollideInfo> hits;
        for (auto [kind, distance] : each.hits) hits.push_back({kinds[kind], distance});
        group.GetPreferedTarget(hits);
        EXPECT_EQ(hits.front().distance, each.first) << &each - cases;
    }
    std::vector<CollideInfo> hits{{kinds[TYPE_MONSTER], 1}, {kinds[TYPE_OTHER_PLAYER], 2}};
    auto firstBy = [&](int version, int answer) {
        group.SetTargetSortOrderFunc(1, version,
                                     [=](Creature& hit) { return hit.IsEntityOf(TYPE_MONSTER) ? answer : 1; });
        group.SetPreferedTargetType(1);
        group.GetPreferedTarget(hits);
        return hits.front().entity->entityType();
    };
    EXPECT_EQ(firstBy(0, 10), TYPE_MONSTER) << "a function with a lower version must not replace the built-in one";
    EXPECT_EQ(firstBy(1, 10), TYPE_OTHER_PLAYER);
    group.SetTargetSortOrderFunc(1, 2, [](Creature&) -> int { throw std::runtime_error("a script's"); });
    group.GetPreferedTarget(hits);
    EXPECT_EQ(hits.front().entity->entityType(), TYPE_MONSTER);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("a script's")));

    const std::string reason(40, 'x');
    group.SetTargetSortOrderFunc(1, 3, [&, reason](Creature&) {
        for (int more = 0; more < 20; ++more) group.SetTargetSortOrderFunc(99, 0, nullptr);
        return int(reason.size());
    });
    group.GetPreferedTarget(hits);
    EXPECT_EQ(hits.front().sortOrder, 40) << "whatever the function adds meanwhile";
}

TEST_F(AIStateManagerTest, EnemiesInRangeBecomeTargets) {
    group.StartAI("idle");
    machine.AverageAwareRange = 8;
    EXPECT_FALSE(State("idle").AwareEnemyInRange());
    Creature& far = Wolf({32, 0, 36});
    Creature& near = Wolf({32, 0, 33});
    EXPECT_TRUE(State("idle").AwareEnemyInRange());
    EXPECT_EQ(pet.CurrentTarget(), &near);
    EXPECT_TRUE(State("idle").AwareEnemyAroundRadius(*near.creaturePtr(), 5));
    EXPECT_EQ(pet.CurrentTarget(), &far) << "expected another enemy next to this one";
    EXPECT_TRUE(State("idle").AwareEnemyAroundRadius(*near.creaturePtr(), 1));
    EXPECT_EQ(pet.CurrentTarget(), &near) << "expected the only enemy in range";

    AITeam::Register(EntityDefines::AIGroupPlayer, *world.hero);
    AITeam::Register(EntityDefines::AIGroupPlayer, pet);
    const AITeam& team = *AITeam::GetTeam(EntityDefines::AIGroupPlayer);
    pet.SetCurrentTarget(nullptr, false);
    EXPECT_FALSE(team.FindEnemyOfTeamMember(pet, nullptr));
    world.hero->SetCurrentTarget(&far, false);
    EXPECT_FALSE(team.FindEnemyOfTeamMember(pet, world.hero.get()));
    EXPECT_TRUE(team.FindEnemyOfTeamMember(pet, nullptr));
    EXPECT_EQ(pet.CurrentTarget(), &far);
    EXPECT_EQ(AITeam::GetTeam(2), nullptr);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("AITeam:GetTeam Error2")));
}

TEST_F(AIStateManagerTest, CreatureAiStartsInTheGivenStateOfTheGivenStateMachine) {
    EXPECT_EQ(pet.HasAIModuleRunning(), -1);
    EXPECT_TRUE(pet.StartAI("", 1));
    EXPECT_TRUE(pet.StartAI("", 1)) << "must restart";
    EXPECT_EQ(pet.HasAIModuleRunning(), 1);
    EXPECT_EQ(pet.CurrentAIState(), "idle");
    EXPECT_FALSE(pet.StartAIWithTargetEntity("chase", -1, 4711, {}));
    TakeDone();
    EXPECT_TRUE(pet.StartAIWithTargetEntity("chase", -1, world.hero->handle(), {5}));
    EXPECT_THAT(TakeDone().back(), HasSubstr("chase after idle with "));
    pet.PauseAI();
    EXPECT_EQ(pet.CurrentAIState(), "");
    EXPECT_EQ(group.currentAIManager()->CurrentStateName(), "chase");
    EXPECT_FALSE(world.hero->StartAI("idle", 0)) << "this creature has no AI";

    pet.EnterServerAIState(40, 0, 0);
    EXPECT_TRUE(EntityDefines::IsEntitySpawning(pet));
    pet.LeaveServerAIState(8);
    EXPECT_FALSE(EntityDefines::IsEntitySpawning(pet));
    pet.EnterServerAIState(eServerAIStateType::asChase, world.hero->handle(), 0);
    EXPECT_EQ(pet.CurrentTarget(), world.hero.get());
}

}  // namespace client
