// Limits log entries for problems that the server can cause thousands of times a minute: the first occurrence is
// logged, then the tenth, the hundredth and so on.
//
//     if (auto times = TimesSoFar(++count)) LogWarning("a damaged message{}", *times);
#pragma once

#include "client/Common.h"

namespace client {

// Returns the text to append to the log entry, or nullopt if this occurrence isn't to be logged.
inline std::optional<std::string> TimesSoFar(int64_t count) {
    int64_t told = 1;
    while (told < count) told *= 10;
    if (count != told) return {};
    return count == 1 ? "" : fmt::format(", {} times so far", count);
}

}  // namespace client
