// Finds components that should be disabled but aren't.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

struct ValidatorUtils {
    // Returns whether the component has a hook that is called per frame or in fixed steps.
    static bool HasUpdateMethod(const Component& behaviour);
    // Logs an error for each behaviour, particle system and animator on or below the component's object that is
    // running.
    static void CheckIfBriskBehaviorsDisabled(const Component& component);
};

}  // namespace client
