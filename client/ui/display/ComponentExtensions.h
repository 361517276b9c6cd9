// Two short ways that scripts know:
//
//     ComponentExtensions.Remap(health, 0, maxHealth, 0, 100)
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/ui/RectTransform.h"

namespace client {

struct ComponentExtensions {
    // None for a thing of the world.
    static RectTransform* rectTransform(Component* cp) { return cp ? RectTransform::From(&cp->transform()) : nullptr; }
    // The value that lies between `from2` and `to2` as `value` lies between `from1` and `to1`.
    static float Remap(float value, float from1, float to1, float from2, float to2) {
        return to1 == from1 ? from2 : (value - from1) / (to1 - from1) * (to2 - from2) + from2;
    }
    BOOST_DESCRIBE_CLASS(ComponentExtensions, (), (rectTransform, Remap), (), ())
};

}  // namespace client
