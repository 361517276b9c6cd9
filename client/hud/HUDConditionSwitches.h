// Which of the rules count that decide when names and bars show over heads. Who holds the rules sets these.
#pragma once

#include "client/Common.h"

namespace client {

struct HUDCondtionSwitch {
    int type = 0;  // of HUDConditionType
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
