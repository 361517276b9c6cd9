// Packs an action graph, given as JSON text like the graphs of the content, reads it back and runs it:
//
//     GraphWorld world;
//     ActionRunner& runner = world.Run(R"({"Wait": {"waitTime": 0.5}})");
//     EXPECT_EQ(world.Tick(), ActionStatus::Running);
#pragma once

#include "client/action/ActionDefine.h"
#include "client/action/ActionGroupPool.h"
#include "client/action/ActionKind.h"
#include "client/action/ActionPool.h"
#include "client/action/ActionRunner.h"
#include "client/action/ActionTypes.h"
#include "client/steps/StepTypes.h"
#include "tests/engine/core/TestWorld.h"
#include "tools/packing/ActionGraphSource.h"

namespace client {

// A node whose hooks call functions of the test. `does` names the entry of `scripts` that holds these functions. Each
// call is recorded in `done`.
class TestNode : public Action {
public:
    struct Script {
        std::function<void()> awake, start, end, complete;
        std::function<ActionStatus()> update = [] { return ActionStatus::Success; };
    };
    static inline std::map<std::string, Script> scripts;
    static inline std::vector<std::string> done;

    std::string does;
    BOOST_DESCRIBE_CLASS(TestNode, (Action), (does), (), ())

private:
    void Call(const std::string& what, const std::function<void()>& action) {
        done.push_back(what + " " + does);
        if (action) action();
    }
    void OnAwake() override { Call("wake", scripts[does].awake); }
    void OnStart() override { Call("start", scripts[does].start); }
    ActionStatus OnUpdate() override {
        done.push_back("tick " + does);
        return scripts[does].update();
    }
    void OnEnd() override { Call("end", scripts[does].end); }
    void OnActionRunnerComplete() override { Call("complete", scripts[does].complete); }
};

template <class World>
struct WithGraphs : World {
    ActionRunnerPtr runner;

    WithGraphs() {
        RegisterActionTypes();
        RegisterStepTypes();
        RegisterAction<TestNode>(ActionType::R0);
        ActionGroupPool::Instance().CreateActionDataSources({});
        runner = ActionRunner::Alloc();
    }
    ~WithGraphs() {
        TestNode::scripts.clear();
        TestNode::done.clear();
    }

    void Add(const std::string& name, std::string_view json) {
        ActionGroupPool::Instance().SetActionDataSource(
            ActionDataSource::Read(packing::WriteActionGraph(json, name), name));
    }
    ActionRunner& Run(std::string_view json, Creature* creature = nullptr) {
        Add("test", json);
        runner->SetOwner(creature);
        runner->SetRootAction("test");
        runner->Enable();
        return *runner;
    }
    ActionStatus Tick(float seconds = 0.1f) {
        this->Frame(seconds);
        return runner->OnUpdate();
    }
    // Returns the hooks that the test nodes have run since the last call.
    std::vector<std::string> TakeDone() { return std::exchange(TestNode::done, {}); }
};

using GraphWorld = WithGraphs<TestWorld>;

}  // namespace client
