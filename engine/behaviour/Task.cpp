#include "engine/behaviour/Task.h"

#include "engine/behaviour/BehaviourTree.h"
#include "engine/core/Log.h"

namespace engine {

SceneObject& Task::sceneObject() const {
    return tree_->sceneObject();
}

SceneObject& Task::DefaultObject(const TreeValue& object) const {
    auto* given = object.As<SceneObject*>();
    return given ? *given : sceneObject();
}

bool Task::Guard(const std::function<void()>& hook) {
    try {
        hook();
        return true;
    } catch (const std::exception& e) {
        LogException(e, fmt::format("{} of {}", Type::Of(*this).shortName, tree_->Describe()));
        return false;
    }
}

TaskStatus Task::Run() {
    const int run = tree_->run_;
    auto ended = [&] { return tree_->run_ != run; };
    TaskStatus status = TaskStatus::Failure;
    bool works = true;
    if (!std::exchange(begun_, true)) works = Guard([&] { Begin(); });
    if (ended()) return TaskStatus::Inactive;
    if (works) Guard([&] { status = Tick(); });
    if (ended()) return TaskStatus::Inactive;
    if (status == TaskStatus::Running) return status;
    Interrupt();
    return ended() ? TaskStatus::Inactive : status;
}

void Task::Interrupt() {
    for (const std::unique_ptr<Task>& child : children()) child->Interrupt();
    if (std::exchange(begun_, false)) Guard([&] { Stop(); });
}

}  // namespace engine
