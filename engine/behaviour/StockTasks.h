// General tasks for all trees: some run other tasks in a certain order, some wait.
#pragma once

#include "engine/behaviour/Task.h"

namespace engine {

class ParentTask : public Task {
public:
    std::vector<std::unique_ptr<Task>> tasks;
    std::span<const std::unique_ptr<Task>> children() const override { return tasks; }
    BOOST_DESCRIBE_CLASS(ParentTask, (Task), (tasks), (), ())
};

// Runs its tasks one after another, until one fails.
class TaskSequence : public ParentTask {
public:
    void Begin() override { next_ = 0; }
    TaskStatus Tick() override { return RunUntil(TaskStatus::Failure); }
    BOOST_DESCRIBE_CLASS(TaskSequence, (ParentTask), (), (), ())

protected:
    // Runs the tasks one after another, until one returns `decisive` or needs more time. Returns the result of the last
    // task that ran.
    TaskStatus RunUntil(TaskStatus decisive);

private:
    size_t next_ = 0;
};

// Runs its tasks one after another, until one succeeds.
class TaskSelector : public TaskSequence {
public:
    TaskStatus Tick() override { return tasks.empty() ? TaskStatus::Failure : RunUntil(TaskStatus::Success); }
    BOOST_DESCRIBE_CLASS(TaskSelector, (TaskSequence), (), (), ())
};

// Runs all of its tasks at once. The first failure ends the others; succeeds when all have succeeded.
class TaskParallel : public ParentTask {
public:
    void Begin() override { done_.assign(tasks.size(), false); }
    TaskStatus Tick() override;
    BOOST_DESCRIBE_CLASS(TaskParallel, (ParentTask), (), (), ())

private:
    std::vector<bool> done_;
};

// Succeeds if its task fails, and the other way round.
class TaskInverter : public ParentTask {
public:
    TaskStatus Tick() override;
    BOOST_DESCRIBE_CLASS(TaskInverter, (ParentTask), (), (), ())
};

// Waits for `seconds` of game time. Pauses of the tree don't count.
class TaskWait : public Task {
public:
    TreeValue seconds = 1;
    void Begin() override;
    TaskStatus Tick() override;
    BOOST_DESCRIBE_CLASS(TaskWait, (Task), (seconds), (), ())

private:
    double until_ = 0;
};

// Waits until the event is sent to the tree. The event's values are stored in `first` and `second`.
class TaskWaitForEvent : public Task {
public:
    TreeValue event, first, second;
    void Begin() override;
    TaskStatus Tick() override { return heard_ ? TaskStatus::Success : TaskStatus::Running; }
    void Stop() override;
    BOOST_DESCRIBE_CLASS(TaskWaitForEvent, (Task), (event, first, second), (), ())

private:
    void Hear(const Variant& one, const Variant& two);
    std::string name_;
    bool heard_ = false;
};

void RegisterStockTasks();

}  // namespace engine
