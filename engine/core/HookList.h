// One frame hook of all components, in their order. Components that are off keep their place, empty; those that go
// leave a hole, closed when the list has run.
#pragma once

#include "engine/core/Component.h"

namespace engine {

class HookList {
public:
    explicit HookList(int index) : index_(index) {}
    void Place(Component& component);
    void Set(Component& component, bool on);
    void Remove(Component& component);
    // One by one; an error is logged and the next gets its turn.
    template <void (Component::*hook)()>
    void Run(const char* what);

private:
    struct Group {
        int order;
        std::vector<Component*> on;      // none where the component is off
        std::vector<Component*> placed;  // none where it is gone
        size_t gone = 0;
    };
    Group& GroupOf(int order);
    void Compact(Group& group);

    int index_;
    int running_ = 0;
    std::vector<std::unique_ptr<Group>> groups_;
};

}  // namespace engine
