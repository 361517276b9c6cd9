// What every tree is made of: the order in which tasks are tried, and waiting.
#pragma once

#include "engine/behaviour/Task.h"

namespace engine {

class ParentTask : public Task {
public:
    std::vector<std::unique_ptr<Task>> tasks;
    std::span<const std::unique_ptr<Task>> children() const override { return tasks; }
    BOOST_DESCRIBE_CLASS(ParentTask, (Task), (tasks), (), ())
};

// One after another, until one fails.
class TaskSequence : public ParentTask {
public:
    void Begin() override { next_ = 0; }
    TaskStatus Tick() override { return RunUntil(TaskStatus::Failure); }
    BOOST_DESCRIBE_CLASS(TaskSequence, (ParentTask), (), (), ())

protected:
    // The first answer of that kind is its own; else that of the last.
    TaskStatus RunUntil(TaskStatus decisive);

private:
    size_t next_ = 0;
};

// One after another, until one succeeds.
class TaskSelector : public TaskSequence {
public:
    TaskStatus Tick() override { return tasks.empty() ? TaskStatus::Failure : RunUntil(TaskStatus::Success); }
    BOOST_DESCRIBE_CLASS(TaskSelector, (TaskSequence), (), (), ())
};

// All at once. The first failure ends the others; it succeeds when all have.
class TaskParallel : public ParentTask {
public:
    void Begin() override { done_.assign(tasks.size(), false); }
    TaskStatus Tick() override;
    BOOST_DESCRIBE_CLASS(TaskParallel, (ParentTask), (), (), ())

private:
    std::vector<bool> done_;
};

// Succeeds when its task fails, and the other way round.
class TaskInverter : public ParentTask {
public:
    TaskStatus Tick() override;
    BOOST_DESCRIBE_CLASS(TaskInverter, (ParentTask), (), (), ())
};

// Until the tree has run on for so long.
class TaskWait : public Task {
public:
    TreeValue seconds = 1;
    void Begin() override;
    TaskStatus Tick() override;
    BOOST_DESCRIBE_CLASS(TaskWait, (Task), (seconds), (), ())

private:
    double until_ = 0;
};

// Until somebody sends the tree that event; what came with it goes into the two values.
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
