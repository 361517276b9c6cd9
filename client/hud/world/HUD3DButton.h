// A button of an overhead display that is placed in the scene: the object that can be tapped, and the function that a
// tap calls. Instances are pooled.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class HUD3DButton {
public:
    Ref<SceneObject> Object;
    std::function<void()> Action;

    static HUD3DButton& GetInstance() {
        if (_pool.empty()) return *new HUD3DButton;
        HUD3DButton& last = *_pool.back().release();
        _pool.pop_back();
        last.isFree_ = false;
        return last;
    }
    void Recycle() {
        if (std::exchange(isFree_, true)) return;
        Object = nullptr;
        Action = nullptr;
        _pool.emplace_back(this);
    }

private:
    HUD3DButton() = default;
    bool isFree_ = false;
    static inline std::vector<std::unique_ptr<HUD3DButton>> _pool;
};

}  // namespace client
