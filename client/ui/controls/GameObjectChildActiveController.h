// Activates or deactivates all children of an object, and can restore their former states.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class GameObjectChildActiveController {
public:
    explicit GameObjectChildActiveController(SceneObject& root) : root_(&root) {}

    void ActiveChild(bool active) {
        childActive_.clear();
        if (!root_) return;
        for (Transform* child : root_->transform().children())
            childActive_.emplace_back(&child->sceneObject(), child->sceneObject().activeSelf());
        SetAll([&](bool) { return active; });
    }
    void RestoreChild() {
        SetAll([](bool wasActive) { return wasActive; });
    }

private:
    template <class F>
    void SetAll(F state) const {
        // a copy, since a child's OnEnable or OnDisable may call ActiveChild, which changes the list
        const auto children = childActive_;
        for (const auto& [child, wasActive] : children)
            if (child) child->SetActive(state(wasActive));
    }
    Ref<SceneObject> root_;
    std::vector<std::pair<Ref<SceneObject>, bool>> childActive_;
};

}  // namespace client
