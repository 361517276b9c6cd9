// What a control tells the world.
//
//     button.onClick.Add({this, &Shop::Buy});
//     other.onClick = button.onClick;         // the same listeners
#pragma once

#include "engine/core/Signal.h"

namespace engine {

template <class... A>
class ControlEvent : public Signal<void(A...)> {
public:
    void RemoveAllListeners() { this->Clear(); }
};

}  // namespace engine
