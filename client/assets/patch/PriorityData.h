// Base class of queued work. Lower values of `priority` come first, then earlier requests.
#pragma once

#include "client/Common.h"

namespace client {

enum class eABLoadPriority {
    eImportant = 1,
    eVeryHigh = 2,
    eHigh = 3,
    eAboveNormal = 4,
    eNormal = 5,
    eBelowNormal = 6,
    eLow = 7,
    eVeryLow = 8
};
BOOST_DESCRIBE_ENUM(eABLoadPriority, eImportant, eVeryHigh, eHigh, eAboveNormal, eNormal, eBelowNormal, eLow, eVeryLow)

struct PriorityData {
    int8_t priority = 0;
    int id = 0;

    // Sets the priority and returns whether it has changed.
    bool CheckPriorityChange(int8_t fresh) { return std::exchange(priority, fresh) != fresh; }

    friend bool operator<(const PriorityData& a, const PriorityData& b) {
        return a.priority != b.priority ? a.priority < b.priority : a.id < b.id;
    }
};

// Compares the objects behind two pointers, for example to sort a queue of PriorityData.
inline constexpr auto ByPriority = [](const auto& a, const auto& b) { return *a < *b; };

}  // namespace client
