// Two helper functions for scripts:
//
//     ComponentExtensions.Remap(health, 0, maxHealth, 0, 100)
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/ui/RectTransform.h"

namespace client {

struct ComponentExtensions {
    // Returns the component's RectTransform, or null if its object isn't part of the interface.
    static RectTransform* rectTransform(Component* cp) { return cp ? RectTransform::From(&cp->transform()) : nullptr; }
    // Maps `value` linearly from the range `from1`..`to1` to the range `from2`..`to2`.
    static float Remap(float value, float from1, float to1, float from2, float to2) {
        return to1 == from1 ? from2 : (value - from1) / (to1 - from1) * (to2 - from2) + from2;
    }
    BOOST_DESCRIBE_CLASS(ComponentExtensions, (), (rectTransform, Remap), (), ())
};

}  // namespace client
