// One thing that a behaviour tree can do.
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
// Fields keep their values from run to run. A hook that fails is logged, and its task counts as failed.
#pragma once

#include "engine/behaviour/TreeValue.h"
#include "engine/core/SceneObject.h"

namespace engine {

class BehaviourTree;

enum class TaskStatus { Inactive = 0, Failure = 1, Success = 2, Running = 3 };
BOOST_DESCRIBE_ENUM(TaskStatus, Inactive, Failure, Success, Running)

class Task : public Object {
public:
    // Once, before the tree's first run.
    virtual void SetUp() {}
    // Each time it begins, each frame while it runs, and when it stops, for whatever reason.
    virtual void Begin() {}
    virtual TaskStatus Tick() { return TaskStatus::Success; }
    virtual void Stop() {}
    // After every run of the tree, also when this task never began.
    virtual void TreeEnd() {}
    // Puts back what designers start from. No run calls it.
    virtual void Reset() {}

    BehaviourTree& tree() const { return *tree_; }
    SceneObject& sceneObject() const;
    Transform& transform() const { return sceneObject().transform(); }
    // That object, else the tree's own.
    SceneObject& DefaultObject(const TreeValue& object) const;

    // For those who have children: begins when needed, ticks, stops at the end. Inactive when the tree was ended by
    // what it did; the caller returns at once then.
    TaskStatus Run();
    void Interrupt();  // with all below it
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
