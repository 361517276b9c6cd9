// Switches the conditions on and off that decide when names and health bars show over creatures. The owner of the
// conditions (HUDCanvasConditionConfig) sets these functions.
#pragma once

#include "client/Common.h"

namespace client {

struct HUDCondtionSwitch {
    int type = 0;  // a HUDConditionType
    bool enable = false;
};

struct HUDConditionSwitches {
    using Switches = std::vector<HUDCondtionSwitch>;
    static inline std::function<void(int entityType, const Switches& switchs)> EnableHUDNameCondition =
                                                                                   [](int, const Switches&) {},
                                                                               EnableHUDHpbarCondition =
                                                                                   [](int, const Switches&) {};
    static inline std::function<void()> ResetHUDCondition = [] {};
};

}  // namespace client
