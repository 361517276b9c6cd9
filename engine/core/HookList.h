// Calls one frame hook, such as Update, on all components in their order. A disabled component keeps its place, as
// null; a destroyed one leaves a gap that is closed once the list has run.
#pragma once

#include "engine/core/Component.h"

namespace engine {

class HookList {
public:
    explicit HookList(int index) : index_(index) {}
    void Place(Component& component);
    void Set(Component& component, bool on);
    void Remove(Component& component);
    // Calls the hook of each component. An error is logged, and the next component follows.
    template <void (Component::*hook)()>
    void Run(const char* what);

private:
    struct Group {
        int order;
        std::vector<Component*> on;      // null where the component is disabled
        std::vector<Component*> placed;  // all components, also disabled ones; null where one was destroyed
        size_t gone = 0;
    };
    Group& GroupOf(int order);
    void Compact(Group& group);

    int index_;
    int running_ = 0;
    std::vector<std::unique_ptr<Group>> groups_;
};

}  // namespace engine
