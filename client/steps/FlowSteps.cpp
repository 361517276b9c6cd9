// Steps that control the flow of a graph: waiting, checking flags, and random numbers.

#include "client/action/ActionKind.h"
#include "client/action/WaitingAction.h"
#include "client/steps/Steps.h"
#include "engine/math/Random.h"

namespace client {
namespace {

// Runs until the run is stopped. Also replaces nodes that couldn't be created.
class IdleAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(IdleAction, (Action), (), (), ())

private:
    ActionStatus OnUpdate() override { return ActionStatus::Running; }
};

class IsTrueAction : public Action {
public:
    ActionVariable<bool> BoolValue;
    BOOST_DESCRIBE_CLASS(IsTrueAction, (Action), (BoolValue), (), ())

private:
    ActionStatus OnUpdate() override { return BoolValue ? ActionStatus::Success : ActionStatus::Failure; }
};

class UntilTrueAction : public Action {
public:
    ActionVariable<bool> BoolValue;
    bool IsTrigger = true;  // true: sets BoolValue back to false when the wait ends
    BOOST_DESCRIBE_CLASS(UntilTrueAction, (Action), (BoolValue, IsTrigger), (), ())

private:
    ActionStatus OnUpdate() override {
        if (!BoolValue) return ActionStatus::Running;
        if (IsTrigger) BoolValue = false;
        return ActionStatus::Success;
    }
};

// ---- waiting, in game time

class WaitAction : public WaitingAction {
public:
    ActionVariable<float> waitTime;
    bool randomWait = false;
    float randomWaitMin = 0, randomWaitMax = 0;
    BOOST_DESCRIBE_CLASS(WaitAction, (WaitingAction), (waitTime, randomWait, randomWaitMin, randomWaitMax), (), ())

private:
    void OnStart() override {
        WaitFor(randomWait ? Random::Shared().Range(randomWaitMin, randomWaitMax) : waitTime.Get());
    }
};

class WaitExAction : public WaitingAction {
public:
    ActionVariable<float> waitTime;
    ActionVariable<int> waitOffSet;  // milliseconds to subtract from waitTime
    BOOST_DESCRIBE_CLASS(WaitExAction, (WaitingAction), (waitTime, waitOffSet), (), ())

private:
    void OnStart() override { WaitFor(waitTime - waitOffSet * 0.001); }
};

class WaitMsAction : public WaitingAction {
public:
    ActionVariable<int> waitTime;
    BOOST_DESCRIBE_CLASS(WaitMsAction, (WaitingAction), (waitTime), (), ())

private:
    void OnStart() override { WaitFor(waitTime * 0.001); }
};

class RandomArrayNumberAction : public Action {
public:
    ActionVariable<int> storeResult;
    std::vector<int> ArrayOfInteger;
    BOOST_DESCRIBE_CLASS(RandomArrayNumberAction, (Action), (storeResult, ArrayOfInteger), (), ())

private:
    void OnStart() override {
        if (!ArrayOfInteger.empty())
            storeResult = ArrayOfInteger[size_t(Random::Shared().Range(0, int(ArrayOfInteger.size())))];
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

}  // namespace

void RegisterFlowSteps() {
    RegisterAction<IdleAction>(ActionType::Idle);
    RegisterAction<IdleAction>(ActionType::StopThisActionRunner);
    RegisterAction<IsTrueAction>(ActionType::IsTrue);
    RegisterAction<UntilTrueAction>(ActionType::UntilTrue);
    RegisterAction<WaitAction>(ActionType::Wait);
    RegisterAction<WaitExAction>(ActionType::WaitEx);
    RegisterAction<WaitMsAction>(ActionType::WaitMs);
    RegisterAction<RandomArrayNumberAction>(ActionType::RandomArrayNumber);
}

}  // namespace client
