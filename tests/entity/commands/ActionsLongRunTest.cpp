// Starts, replaces, stops and destroys commands, action graphs and their runners in random order, also from inside the
// hooks of running graphs. In the end all of them must have ended and be back in their pools.
#include "client/entity/commands/AnyCommand.h"
#include "engine/math/Random.h"
#include "tests/entity/kinds/KindsWorld.h"

namespace client {
namespace {

struct ActionsLongRunTest : testing::Test {
    KindsWorld world;
    // with --gtest_shuffle, each run has another seed
    Random chance{uint64_t(41 + testing::UnitTest::GetInstance()->random_seed())};
    // how often each step had an effect: when called by the test itself, and when called by a callback of another step
    std::map<std::string, int> outside, inside;
    int depth = 0;

    ActionsLongRunTest() {
        world.MonsterRow(7, "{monsterType = 1}");
        world.MonsterType(1);
        auto mischief = [this] {
            if (chance.Range(0, 3) == 0) Disturb();
            if (chance.Range(0, 12) == 0) throw Failure("a node fails");
        };
        TestNode::scripts["mischief"] = {
            .awake = mischief, .start = mischief, .end = mischief, .complete = mischief, .update = [=, this] {
                mischief();
                return ActionStatus(chance.Range(1, 4));
            }};
        const char* node = R"({"R0": {"does": "mischief"}})";
        Behaviour(1, 0, fmt::format(R"({{"Sequence": [{0}, {{"Wait": {{"waitTime": 0.1}}}}, {0}]}})", node));
        Behaviour(2, 0, fmt::format(R"({{"Parallel": [{0}, {0}, {{"Wait": {{"waitTime": 0.2}}}}]}})", node));
        Behaviour(3, 0,
                  fmt::format(R"({{"Selector": [{0}, {{"eMakeRuntimeActionManager": {{"BehaviorID": 1}}}}]}})", node));
        Behaviour(4, 1, R"({"ReturnSuccess": [{"BehaviorTreeReference": {"refActionName": "graph 2"}}]})");
        for (int id : {10, 20, 60, 100, 5000}) Behaviour(id, 0, node);
    }
    void Behaviour(int id, int layer, const std::string& graph) {
        world.Add(fmt::format("graph {}", id), graph);
        common_behavior_config row;
        row.id = id;
        row.behavior = fmt::format("graph {}", id);
        row.behaviorLayer = layer;
        BehaviorActionConfig::Instance().commonBehaviorConfig->Add(std::move(row));
    }

    Creature* Any() {
        std::vector<Creature*> all;
        for (auto& [handle, creature] : world.entities->entities())
            if (creature && creature.get() != &world.player) all.push_back(creature.get());
        return all.empty() ? nullptr : all[size_t(chance.Range(0, int(all.size())))];
    }
    bool Come() {
        if (world.entities->entities().size() > 8) return false;
        world.Make(TYPE_MONSTER, {chance.Range(20.0f, 44.0f), 0, 32}, [](auto& record) { record.set_id(7); });
        return true;
    }
    bool Act(Creature& who) {
        return who.CommandAny(
                   chance.Range(1, 5), 0, [this](AnyCommand&) { return Whim(); }, [this] { Whim(); }, nullptr) > 0;
    }
    bool Whim() {
        if (chance.Range(0, 6) == 0) Disturb();
        return true;
    }
    bool Walk(Creature& who) { return who.CommandServerWalk({chance.Range(20.0f, 44.0f), 0, 40}, 1, false); }

    // Waits longer than any graph takes, and expects that no creature has a running command then.
    void ComeToRest() {
        depth = 4;
        world.Frames(40, 0.05f);
        for (auto& [handle, creature] : world.entities->entities())
            if (creature) EXPECT_EQ(creature->CurrentMainCommand(), nullptr) << "a command outlives its time";
        depth = 0;
    }

    void Disturb() {
        if (depth == 4) return;
        ++depth;
        Creature* who = Any();
        struct Step {
            const char* name;
            std::function<bool()> run;
        };
        const Step steps[] = {
            {"come", [&] { return Come(); }},
            {"go", [&] { return who && (world.Remove(*who, 0), true); }},
            {"act", [&] { return who && Act(*who); }},
            {"act as long as the graph", [&] { return who && who->CommandAny(chance.Range(1, 5), 0) > 0; }},
            {"walk", [&] { return who && Walk(*who); }},
            {"blow", [&] { return who && (who->CommandHitReact(false), true); }},
            {"stop all", [&] { return who && (who->StopAllCommands(), true); }},
            {"another graph", [&] { return who && who->mainActionRunner()->Run(chance.Range(1, 5)); }},
            {"a graph beside", [&] { return who && who->GetRuntimeActionRunner(0)->Run(chance.Range(1, 5)); }},
            {"stop the graph", [&] { return who && (who->mainActionRunner()->Disable(), true); }},
            {"stop those beside", [&] { return who && (who->DisableRuntimeActionRunner(), true); }}};
        const Step& step = steps[chance.Range(0, int(std::size(steps)))];
        const bool isInside = depth > 1;
        const bool changed = step.run();
        (isInside ? inside : outside)[step.name] += changed;
        --depth;
    }
};

TEST_F(ActionsLongRunTest, NothingIsLeakedAfterRandomCommands) {
    const auto& runners = ObjectRecyclablePool<ActionRunner>::pool();
    ActionGroupPool& graphs = ActionGroupPool::Instance();
    graphs.ClearCache();
    const int commands = CommandPool::countActive(), running = runners.countActive();
    for (int i = 0; i < 8000; ++i) {
        Disturb();
        if (i % 4 == 0) world.Frame(0.01f);  // Short frames, so that unused graphs aren't freed.
        TestNode::done.clear();
        if (i % 400 == 399) ComeToRest();
    }
    depth = 4;  // Prevents further random steps.
    while (Creature* left = Any()) world.entities->RemoveEntity(left->handle(), 0, true);
    world.Frames(10, 0.01f);
    // Destroys the pooled creatures, because they keep their action runners.
    EntityPool::GetInstance()->ClearTransform();
    world.Frames(2, 0.01f);
    EXPECT_EQ(CommandPool::countActive(), commands);
    EXPECT_EQ(runners.countActive(), running);
    EXPECT_EQ(graphs.countInactive(), graphs.countAll());
    for (const auto& [step, times] : outside) {
        std::cout << times << " x " << step << ", " << inside[step] << " x inside\n";
        EXPECT_TRUE(times > 0 && inside[step] > 0) << step;
    }
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
