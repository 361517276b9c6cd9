#include "engine/math/Random.h"
#include "tests/gamestate/ai/MindWorld.h"

namespace client {
namespace {

// Minds that are disturbed by all that hear of them, in the middle of their work.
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
    void Remove(std::vector<int64_t>& handles) {
        if (Creature* gone = Any(handles)) {
            std::erase(handles, gone->handle());
            world.Remove(*gone);
        }
    }
    void DisturbNowAndThen() {
        if (depth < 3 && chance.Range(0, 12) == 0) Disturb();
    }

    void Disturb() {
        ++depth;
        static const char* const states[] = {"", "chase", "follow", "harm", "end", "start", "seek_and_chase", "heal"};
        const char* state = states[chance.Range(0, int(std::size(states)))];
        Creature* mind = AnyMind();
        switch (chance.Range(0, 12)) {
            case 0:
            case 1:
            case 2:
                if (mind) mind->StartAI(state, chance.Range(-1, 3));
                break;
            case 3:
                if (mind && mind->AIState()) mind->AIState()->ChangeState(state);
                break;
            case 4:
                if (mind) mind->StopAI();
                break;
            case 5:
                if (mind) chance.Range(0, 2) ? mind->PauseAI() : mind->ResumeAI();
                break;
            case 6:
                if (mind && mind->AIState() && mind->AIState()->currentAIManager())
                    mind->AIState()->currentAIManager()->ErrorLeaveState();
                break;
            case 7:
                AIMessageManager::Instance().BroadCast(
                    chance.Range(-1, 3),
                    AIMessageManager::CallForHelp(eAIMessageType(chance.Range(0, 6)), world.player.creaturePtr()),
                    nullptr);
                break;
            case 8:
                if (mind && mind != &world.player) mind->m_AIGroupID = chance.Range(1, 3);
                break;
            case 9:
                Remove(wolves);
                break;
            case 10:
                Remove(pets);
                break;
            default:
                if (wolves.size() < 5) wolves.push_back(world.Wolf({float(chance.Range(25, 45)), 0, 36}).handle());
                if (Creature* wolf = Any(wolves)) {
                    world.player.SetCurrentTarget(wolf, true);
                    world.Battle(wolf);
                }
        }
        --depth;
    }
};

}  // namespace

TEST_F(MindsLongRunTest, ALongRandomRunLeavesNobodyBehind) {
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
            ASSERT_EQ(std::adjacent_find(groups.begin(), groups.end()), groups.end()) << "twice, in step " << step;
        }
    }
    world.player.StopAI();
    while (!pets.empty()) Remove(pets);
    world.Frames(3);
    EXPECT_EQ(teams.Team(1).size() + teams.Team(2).size(), 0u);
    EXPECT_EQ(AIMessage::pool().countActive(), messages);
    for (const Creature* member : AITeam::GetTeam(1)->Members()) EXPECT_FALSE(member->IsEntityOf(TYPE_PLAYER_PET));
    world.TakeComplaints();  // states that some machines don't know, and skills that nobody has
}

}  // namespace client
