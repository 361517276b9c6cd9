// Finds components that should be disabled but aren't.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

struct ValidatorUtils {
    // Returns whether the component has a hook that is called per frame or in fixed steps.
    static bool HasUpdateMethod(const Component& behaviour);
    // Logs an error for each enabled component with an Update, FixedUpdate or LateUpdate hook, each active particle
    // system and each enabled animator on or below the object of `component`.
    static void CheckIfBriskBehaviorsDisabled(const Component& component);
};

}  // namespace client
