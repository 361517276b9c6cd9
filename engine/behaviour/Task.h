// A task of a behaviour tree.
//
//     class Howl : public Task {
//     public:
//         TreeValue times = 3;
//         TaskStatus Tick() override {
//             return Voice::Howl(sceneObject()) < times.As<int>() ? TaskStatus::Running : TaskStatus::Success;
//         }
//         BOOST_DESCRIBE_CLASS(Howl, (Task), (times), (), ())
//     };
//     Register<Howl>("Game.Howl");                    // in a tree's text: {"Howl": {"times": 5}}
//
// Fields keep their values from run to run. If a hook throws, the error is logged and the task counts as failed.
#pragma once

#include "engine/behaviour/TreeValue.h"
#include "engine/core/SceneObject.h"

namespace engine {

class BehaviourTree;

enum class TaskStatus { Inactive = 0, Failure = 1, Success = 2, Running = 3 };
BOOST_DESCRIBE_ENUM(TaskStatus, Inactive, Failure, Success, Running)

class Task : public Object {
public:
    // Called once, before the tree's first run.
    virtual void SetUp() {}
    // Begin is called when the task begins, Tick in each frame while it runs, and Stop when it stops, for whatever
    // reason.
    virtual void Begin() {}
    virtual TaskStatus Tick() { return TaskStatus::Success; }
    virtual void Stop() {}
    // Called after every run of the tree, even if this task never began.
    virtual void TreeEnd() {}
    // Resets the fields to their default values. Never called while a tree runs.
    virtual void Reset() {}

    BehaviourTree& tree() const { return *tree_; }
    SceneObject& sceneObject() const;
    Transform& transform() const { return sceneObject().transform(); }
    // Returns the given object, or the tree's own if none is given.
    SceneObject& DefaultObject(const TreeValue& object) const;

    // Called by the parent task in each frame: begins this task if necessary, ticks it, and stops it when it has ended.
    // Returns Inactive if the whole tree has ended meanwhile; the caller must then return at once.
    TaskStatus Run();
    void Interrupt();  // stops this task and all tasks below it
    virtual std::span<const std::unique_ptr<Task>> children() const { return {}; }

    BOOST_DESCRIBE_CLASS(Task, (), (), (), ())

private:
    friend class BehaviourTree;
    bool Guard(const std::function<void()>& hook);
    template <class Visit>
    void ForEach(Visit visit) {
        visit(*this);
        for (const std::unique_ptr<Task>& child : children()) child->ForEach(visit);
    }

    BehaviourTree* tree_ = nullptr;
    bool begun_ = false;
};

}  // namespace engine
