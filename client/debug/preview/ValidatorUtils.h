// What should rest and doesn't.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

struct ValidatorUtils {
    // Whether it has work in each frame, in each late one or in fixed steps.
    static bool HasUpdateMethod(const Component& behaviour);
    // An error for each behaviour, particle system and animator below it that still runs.
    static void CheckIfBriskBehaviorsDisabled(const Component& component);
};

}  // namespace client
