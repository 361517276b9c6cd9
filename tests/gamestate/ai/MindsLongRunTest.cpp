#include "engine/math/Random.h"
#include "tests/gamestate/ai/MindWorld.h"

namespace client {
namespace {

// Runs AIs that are disturbed at random from inside all of their callbacks.
struct MindsLongRunTest : testing::Test {
    MindWorld world;
    Random chance{17};
    std::vector<int64_t> pets, wolves;
    int depth = 0;

    template <class List>
    Creature* Any(const List& handles) {
        return handles.empty() ? nullptr
                               : world.entities->FindEntity(handles[size_t(chance.Range(0, int(handles.size())))]);
    }
    Creature* AnyMind() { return chance.Range(0, 4) ? Any(pets) : &world.player; }

    void AddPet() {
        Creature& pet = world.Pet({float(chance.Range(28, 38)), 0, 32}, chance.Range(0, 2));
        pets.push_back(pet.handle());
        AITeam::Register(pet.m_AIGroupID, pet);
        world.Teach(pet);
        Listen(pet);
    }
    void Listen(Creature& creature) {
        for (int machine = 0; machine < 3; ++machine)
            for (const char* state :
                 {"idle", "chase", "follow", "harm", "end", "start", "seek_and_chase", "lost_target"})
                creature.SetAIStateEventCallback(
                    machine, state, [this] { DisturbNowAndThen(); }, [this] { DisturbNowAndThen(); },
                    [this] {
                        DisturbNowAndThen();
                        return chance.Range(0, 20) == 0;
                    });
    }
    bool Remove(std::vector<int64_t>& handles) {
        Creature* gone = Any(handles);
        if (!gone) return false;
        std::erase(handles, gone->handle());
        world.Remove(*gone);
        return true;
    }
    bool Target() {
        if (wolves.size() < 5) wolves.push_back(world.Wolf({float(chance.Range(25, 45)), 0, 36}).handle());
        const Ref<Creature> wolf = Any(wolves);
        if (!wolf) return false;
        world.player.SetCurrentTarget(wolf.get(), true);
        if (wolf) world.Battle(wolf.get());
        return true;
    }
    const char* AnyState() {
        static const char* const states[] = {"", "chase", "follow", "harm", "end", "start", "seek_and_chase", "heal"};
        return states[chance.Range(0, int(std::size(states)))];
    }

    // A kind of random action. `run` returns whether it had an effect; `times` counts how often it had one.
    struct Step {
        const char* name;
        std::function<bool(Creature& mind)> run;
        int times = 0;
    };
    std::vector<Step> steps{
        {"a machine started", [this](Creature& mind) { return mind.StartAI(AnyState(), chance.Range(-1, 3)); }},
        {"a state changed",
         [this](Creature& mind) { return mind.AIState() && mind.AIState()->ChangeState(AnyState()); }},
        {"a machine stopped",
         [](Creature& mind) {
             const bool ran = mind.HasAIModuleRunning() >= 0;
             mind.StopAI();
             return ran;
         }},
        {"a mind paused or went on",
         [this](Creature& mind) {
             const bool ran = mind.HasAIModuleRunning() >= 0;
             chance.Range(0, 2) ? mind.PauseAI() : mind.ResumeAI();
             return ran != (mind.HasAIModuleRunning() >= 0);
         }},
        {"a plan failed",
         [](Creature& mind) {
             AIStateManager* machine = mind.AIState() ? mind.AIState()->currentAIManager() : nullptr;
             if (machine) machine->ErrorLeaveState();
             return machine != nullptr;
         }},
        {"a message went round",
         [this](Creature&) {
             const int team = chance.Range(-1, 3);
             const auto type = eAIMessageType(chance.Range(0, 6));
             AIMessageManager::Instance().BroadCast(
                 team, AIMessageManager::CallForHelp(type, world.player.creaturePtr()), nullptr);
             return true;
         }},
        {"a pet changed its team",
         [this](Creature& mind) {
             const int team = chance.Range(1, 3);
             return &mind != &world.player && std::exchange(mind.m_AIGroupID, team) != team;
         }},
        {"a target vanished", [this](Creature&) { return Remove(wolves); }},
        {"a pet was recycled", [this](Creature&) { return Remove(pets); }},
        {"the player chose a target", [this](Creature&) { return Target(); }},
    };

    void DisturbNowAndThen() {
        if (depth < 3 && chance.Range(0, 12) == 0) Disturb();
    }
    void Disturb() {
        constexpr int moreStarts = 2;
        Creature* mind = AnyMind();
        if (!mind) return;
        Step& step = steps[size_t(std::max(chance.Range(-moreStarts, int(steps.size())), 0))];
        ++depth;
        step.times += step.run(*mind);
        --depth;
    }
};

}  // namespace

TEST_F(MindsLongRunTest, NothingIsLeakedAfterRandomAiChanges) {
    const int messages = AIMessage::pool().countActive();
    AIMessageManager& teams = AIMessageManager::Instance();
    Listen(world.player);
    world.Teach(world.player);
    for (int step = 0; step < 4000; ++step) {
        if (pets.size() < 6) AddPet();
        Disturb();
        Time::SetRealTime(Time::realTime() + 0.05);
        world.Frame(0.05f);
        for (int team : {1, 2}) {
            std::vector<AIStateManagerGroup*> groups = teams.Team(team);
            std::sort(groups.begin(), groups.end());
            ASSERT_EQ(std::adjacent_find(groups.begin(), groups.end()), groups.end())
                << "an AI is listed twice in step " << step;
        }
    }
    world.player.StopAI();
    while (!pets.empty()) Remove(pets);
    world.Frames(3);
    EXPECT_EQ(teams.Team(1).size() + teams.Team(2).size(), 0u);
    EXPECT_EQ(AIMessage::pool().countActive(), messages);
    for (const Creature* member : AITeam::GetTeam(1)->Members()) EXPECT_FALSE(member->IsEntityOf(TYPE_PLAYER_PET));
    for (const Step& step : steps) {
        fmt::print("{}: {}\n", step.name, step.times);
        EXPECT_GT(step.times, 0) << step.name;
    }
    // Discards the warnings about states that some machines don't have, and about unknown skills.
    world.TakeComplaints();
}

}  // namespace client
