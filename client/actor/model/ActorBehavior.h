// Runs one behaviour tree, selected by name, on an object and notifies one listener.
//
//     ActorBehavior& behavior = stage.AddComponent<ActorBehavior>();          // usable from the next frame on
//     behavior.SetBehaviorEvent([](const std::string& event) { return 0; }, true, true, false);    // "bt_start" ...
//     if (behavior.SetCurrentBehavior("greeting")) behavior.EnableBehavior();
//
// Until the component has created its BehaviourTree in Start, setting variables has no effect, and queries return
// false, nil or -1.
#pragma once

#include "client/Common.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

class ActorBehavior : public Component {
public:
    using OnBehaviorTreeEvent = std::function<int(const std::string& event)>;
    static constexpr const char* const_behaviorTreesStart = "bt_start";
    // Sent two frames after the tree has ended, and only if the object is active.
    static constexpr const char* const_behaviorTreesEnd = "bt_end";
    static constexpr const char* const_behaviorTreesRestart = "bt_restart";

    Ref<BehaviourTree> _currentBehaviorTree;

    // Sets the listener. The flags, which choose the reported events, only count in the first call that finds a
    // BehaviourTree; later calls only replace the listener.
    void SetBehaviorEvent(OnBehaviorTreeEvent eventcallback, bool handleStart, bool handleEnd, bool handleRestart);

    const std::string& CurrentBehaviorName() const { return currentBehaviorName; }
    bool SetCurrentBehavior(const std::string& name);
    bool EnableBehavior();
    bool DisableBehavior(bool pause);
    int GetBehaviorState() const;

    BehaviourTree* CurrentBehaviorTree() const { return _currentBehaviorTree.get(); }
    void SetCurrentBehaviorTree(BehaviourTree* tree) { _currentBehaviorTree = tree; }
    bool HasBehaviorTree() const { return bool(_currentBehaviorTree); }

    void SetBehaviorValue(const std::string& name, const Variant& value);
    Variant GetBehaviorValue(const std::string& name) const;
    void SendBehaviorEvent(const std::string& name, const Variant& first = {}, const Variant& second = {});

    void Start() override;

    BOOST_DESCRIBE_CLASS(ActorBehavior, (Component),
                         (_currentBehaviorTree, SetCurrentBehavior, EnableBehavior, DisableBehavior, GetBehaviorState,
                          SetBehaviorValue, GetBehaviorValue, SendBehaviorEvent),
                         (), ())

private:
    int Tell(const std::string& event);
    void OnTreeStart(BehaviourTree&) { Tell(const_behaviorTreesStart); }
    void OnTreeEnd(BehaviourTree&);
    void OnTreeRestart(BehaviourTree&) { Tell(const_behaviorTreesRestart); }
    Sequence TellEnd();

    std::string currentBehaviorName;
    OnBehaviorTreeEvent behaviorTreeEventCallback;
    bool listens_ = false;
};

}  // namespace client
