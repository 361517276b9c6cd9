// Behaviour trees as assets, and the component that runs one.
//
//     BehaviourTree& hunt = wolf.AddComponent<BehaviourTree>([](auto& made) { made.startWhenEnabled = false; });
//     hunt.SetExternalBehaviour(bundle->Load<ExternalBehaviour>("hunt"));
//     hunt.SetVariable("prey", &deer);
//     hunt.EnableBehaviour();                          // its first tick comes with the next frame
//     hunt.ended.Add([](BehaviourTree& tree) { ... });
//
// A tree is stored as text:
//
//     {"variables": {"pause": 0.5},
//      "root": {"TaskSequence": {"tasks": [{"TaskWait": {"seconds": {"variable": "pause"}}}, {"Howl": {}}]}}}
//
// Every component has its own copy of the tasks. Main thread only.
#pragma once

#include "engine/behaviour/Task.h"
#include "engine/core/Asset.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Signal.h"

namespace engine {

class ExternalBehaviour : public Asset {
public:
    ExternalBehaviour() = default;
    ExternalBehaviour(std::string name, std::string text) : text_(std::move(text)) { SetName(std::move(name)); }

    const std::string& text() const { return text_; }
    // Whether `Initialise` has parsed the tree's text. `Initialise` throws FormatError if the text isn't a tree.
    bool initialised() const { return initialised_; }
    void Initialise();

    // The variables by name. All fields that name a variable share it.
    using Variables = OrderedMap<std::string, std::shared_ptr<Variant>>;
    // Creates new tasks that are bound to these variables. Missing variables are added with the tree's own values.
    // Returns null for an empty tree.
    std::unique_ptr<Task> MakeTasks(Variables& variables) const;

    BOOST_DESCRIBE_CLASS(ExternalBehaviour, (Asset), (), (), ())

private:
    std::string text_;
    bool initialised_ = false;
};

class BehaviourTree : public Component {
public:
    int group = 0;  // distinguishes several trees on one object
    std::string behaviourName;
    bool startWhenEnabled = true;
    bool restartWhenComplete = false;

    ExternalBehaviour* externalBehaviour() const { return externalBehaviour_.get(); }
    // Replaces the tree, and ends a run of the old one. Variables that were set while there was no tree are kept.
    void SetExternalBehaviour(Strong<ExternalBehaviour> behaviour);

    void EnableBehaviour();  // starts at the root, or goes on from where it was paused
    void DisableBehaviour(bool pause = false);
    // Returns Running during a run, Inactive while the run is paused, and otherwise the result of the last run.
    TaskStatus executionStatus() const { return paused_ ? TaskStatus::Inactive : status_; }
    // The seconds of game time that the tree has run. Tasks measure time by it, so that a pause stops them, too.
    double time() const { return time_; }

    Signal<void(BehaviourTree&)> started, restarted, ended;

    const ExternalBehaviour::Variables& variables() { return Ready(), variables_; }
    void SetVariable(const std::string& name, Variant value);
    Variant GetVariable(const std::string& name);  // nil if unknown

    // Events that are sent to this tree by name, with up to two values. `Event` returns the listeners of one of them.
    using EventSignal = Signal<void(const Variant&, const Variant&)>;
    EventSignal& Event(const std::string& name) { return events_[name]; }
    void SendEvent(const std::string& name, const Variant& first = {}, const Variant& second = {});

    void OnEnable() override { justEnabled_ = true; }
    void Update() override;
    void OnDisable() override { DisableBehaviour(); }

    BOOST_DESCRIBE_CLASS(BehaviourTree, (Component),
                         (group, behaviourName, startWhenEnabled, restartWhenComplete, EnableBehaviour,
                          DisableBehaviour),
                         (), (externalBehaviour_))

private:
    friend class Task;
    void Ready();  // creates the tasks of the current tree if they are missing
    std::shared_ptr<Task> SetUpTasks();
    void End(TaskStatus status);

    Strong<ExternalBehaviour> externalBehaviour_;
    ExternalBehaviour* madeFrom_ = nullptr;
    ExternalBehaviour::Variables variables_;
    std::map<std::string, EventSignal> events_;
    std::shared_ptr<Task> root_;
    TaskStatus status_ = TaskStatus::Inactive;
    bool justEnabled_ = false, paused_ = false, isSetUp_ = false;
    int run_ = 0;  // increases when a run ends
    int startedAt_ = 0;
    double time_ = 0;
};

// Registers the classes and the asset kind "behaviour".
void AddBehaviourKinds();

}  // namespace engine
