#include "engine/behaviour/StockTasks.h"

#include "engine/behaviour/BehaviourTree.h"

namespace engine {

TaskStatus TaskSequence::RunUntil(TaskStatus decisive) {
    TaskStatus status = TaskStatus::Success;
    while (next_ < tasks.size()) {
        status = tasks[next_]->Run();
        if (status == decisive || status == TaskStatus::Running || status == TaskStatus::Inactive) return status;
        ++next_;
    }
    return status;
}

TaskStatus TaskParallel::Tick() {
    bool all = true;
    for (size_t i = 0; i < tasks.size(); ++i) {
        if (done_[i]) continue;
        const TaskStatus status = tasks[i]->Run();
        if (status == TaskStatus::Failure || status == TaskStatus::Inactive) return status;
        done_[i] = status == TaskStatus::Success;
        all &= done_[i];
    }
    return all ? TaskStatus::Success : TaskStatus::Running;
}

TaskStatus TaskInverter::Tick() {
    if (tasks.empty()) return TaskStatus::Failure;
    const TaskStatus status = tasks.front()->Run();
    if (status == TaskStatus::Success) return TaskStatus::Failure;
    return status == TaskStatus::Failure ? TaskStatus::Success : status;
}

void TaskWait::Begin() {
    until_ = tree().time() + seconds.As<double>();
}

TaskStatus TaskWait::Tick() {
    return tree().time() < until_ ? TaskStatus::Running : TaskStatus::Success;
}

void TaskWaitForEvent::Begin() {
    heard_ = false;
    name_ = event.As<std::string>();
    tree().Event(name_).Add({this, &TaskWaitForEvent::Hear});
}

void TaskWaitForEvent::Stop() {
    tree().Event(name_).Remove({this, &TaskWaitForEvent::Hear});
}

void TaskWaitForEvent::Hear(const Variant& one, const Variant& two) {
    heard_ = true;
    first = one;
    second = two;
}

void RegisterStockTasks() {
    Register<TaskSequence>("engine.TaskSequence");
    Register<TaskSelector>("engine.TaskSelector");
    Register<TaskParallel>("engine.TaskParallel");
    Register<TaskInverter>("engine.TaskInverter");
    Register<TaskWait>("engine.TaskWait");
    Register<TaskWaitForEvent>("engine.TaskWaitForEvent");
}

}  // namespace engine
