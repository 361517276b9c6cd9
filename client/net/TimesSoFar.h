// For trouble that the other side can repeat thousands of times a minute: it is told once, then at the tenth time, the
// hundredth and so on.
//
//     if (auto times = TimesSoFar(++count)) LogWarning("a damaged message{}", *times);
#pragma once

#include "client/Common.h"

namespace client {

// None when it isn't to be told this time.
inline std::optional<std::string> TimesSoFar(int64_t count) {
    int64_t told = 1;
    while (told < count) told *= 10;
    if (count != told) return {};
    return count == 1 ? "" : fmt::format(", {} times so far", count);
}

}  // namespace client
