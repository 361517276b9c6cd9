// Nodes with children. In each tick they decide which children run and what result is returned.
//
//     Sequence    runs the children one after the other, one per tick; fails if a child fails
//     Selector    runs the next child if one fails; succeeds as soon as one succeeds
//     Parallel    runs all children at once; succeeds when all have succeeded, fails if one fails
//     Switcher    runs the child whose index is in a variable
//     IFCondition runs its child if a flag has the expected value
//
// Skill playback creates the two Dynamic classes in code. A DynamicBusySequence runs several children in one tick, as
// long as they finish immediately.
#pragma once

#include "client/action/ActionChildren.h"
#include "client/action/ActionRunner.h"

namespace client {

class ParentAction : public Action {
public:
    void Append(ActionPtr child) override;
    void OnReset() override;
    void TakeApart() override { m_ChildActions.clear(); }
    void GetActionView(std::vector<ActionView>& view, int indentLevel) const override;
    const ActionChildren& ChildActions() const { return m_ChildActions; }

    BOOST_DESCRIBE_CLASS(ParentAction, (Action), (), (), ())

protected:
    void OnAwake() override;
    void OnActionRunnerComplete() override;

    // Returns the child with this index. Throws OutOfRange if there is none.
    Action& Child(int index) const {
        if (size_t(index) >= m_ChildActions.size()) ThrowNoChild(index);
        return *m_ChildActions[size_t(index)];
    }
    [[noreturn]] void ThrowNoChild(int index) const;
    // Ticks the child and returns its status. If the child has succeeded, calls its OnEnd.
    static ActionStatus Update(Action& child) {
        const ActionStatus status = child.DOUpdate();
        if (status == ActionStatus::Success) child.DOEnd();
        return status;
    }

    ActionChildren m_ChildActions;
};

class SequenceAction : public ParentAction {
public:
    BOOST_DESCRIBE_CLASS(SequenceAction, (ParentAction), (), (), ())

protected:
    void OnStart() override { mCurrentChildActionIndex = 0; }
    ActionStatus OnUpdate() override;
    int mCurrentChildActionIndex = 0;
};

class DynamicBusySequenceAction : public SequenceAction {
public:
    static std::unique_ptr<DynamicBusySequenceAction, ReturnAction> Create();
    BOOST_DESCRIBE_CLASS(DynamicBusySequenceAction, (SequenceAction), (), (), ())

private:
    ActionStatus OnUpdate() override;
};

class SelectorAction : public ParentAction {
public:
    BOOST_DESCRIBE_CLASS(SelectorAction, (ParentAction), (), (), ())

private:
    void OnStart() override { mCurrentChildActionIndex = 0; }
    ActionStatus OnUpdate() override;
    int mCurrentChildActionIndex = 0;
};

class SwitcherAction : public ParentAction {
public:
    ActionVariable<int> mCurrentChildActionIndex;
    BOOST_DESCRIBE_CLASS(SwitcherAction, (ParentAction), (mCurrentChildActionIndex), (), ())

private:
    ActionStatus OnUpdate() override;
};

class IFConditionAction : public ParentAction {
public:
    ActionVariable<bool> IsTrue;
    // true: the node returns the child's result, or succeeds without running the child if IsTrue differs from
    // CompareValue. false: it succeeds when the child has ended, whatever the child's result, or fails without running
    // the child if IsTrue differs from CompareValue.
    bool UseChildTaskResult = true;
    bool CompareValue = true;
    BOOST_DESCRIBE_CLASS(IFConditionAction, (ParentAction), (IsTrue, UseChildTaskResult, CompareValue), (), ())

private:
    void OnStart() override { mIsTrue = IsTrue; }
    ActionStatus OnUpdate() override;
    bool mIsTrue = false;
};

class ParallelAction : public ParentAction {
public:
    BOOST_DESCRIBE_CLASS(ParallelAction, (ParentAction), (), (), ())

protected:
    ActionStatus OnUpdate() override;
};

class DynamicParallelAction : public ParallelAction {
public:
    static std::unique_ptr<DynamicParallelAction, ReturnAction> Create(bool stopWhenAnyChildFailure);
    BOOST_DESCRIBE_CLASS(DynamicParallelAction, (ParallelAction), (), (), ())

private:
    ActionStatus OnUpdate() override;
    ActionStatus OnUpdateUntilAllChildFinish();
    bool m_StopWhenAnyChildFailure = false;
};

class ReturnSuccessAction : public ParentAction {
public:
    BOOST_DESCRIBE_CLASS(ReturnSuccessAction, (ParentAction), (), (), ())

private:
    ActionStatus OnUpdate() override;
};

// Includes another graph in this one. The included nodes belong to the same run and use the same shared variables.
class BehaviorTreeReferenceAction : public ParentAction {
public:
    std::string refActionName;
    void TakeApart() override;
    BOOST_DESCRIBE_CLASS(BehaviorTreeReferenceAction, (ParentAction), (refActionName), (), ())

private:
    void OnAwake() override;
    ActionStatus OnUpdate() override;
    void Build();
    std::shared_ptr<ActionDataSource> m_RefActionDataSource;
};

// Runs the action graph that row `BehaviorID` of the common behaviours' table names, on another runner of the creature,
// and waits until it ends.
class MakeRuntimeActionManagerAction : public Action {
public:
    ActionVariable<int> BehaviorID;
    BOOST_DESCRIBE_CLASS(MakeRuntimeActionManagerAction, (Action), (BehaviorID), (), ())

private:
    void OnStart() override;
    ActionStatus OnUpdate() override;
    ActionRun run_;
};

void RegisterComposites();

}  // namespace client
