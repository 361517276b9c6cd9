// The program's memory usage as text.
//
//     std::string text = MemoryStatistics::GetMemoryStatistics(true, true);
//
// "alloc" and "reserved" refer to the whole program, "brisk" and "briskHeap" to the Lua scripts. Counting objects
// visits the whole scene; without it, the last counts are shown.
#pragma once

#include "client/Common.h"

namespace client {

class MemoryStatistics {
public:
    static constexpr double MEMORY_DIVIDER = 1048576.0;
    static inline int objectCount = 0, renderObjectCount = 0, renderedObjectCount = 0, graphicObjectCount = 0;

    static std::string GetMemoryStatistics(bool objectData = true, bool poolData = true);
    // Adds one line, with one decimal per value.
    static void GetBriefMemoryStatistics(std::string& builder);

    BOOST_DESCRIBE_CLASS(MemoryStatistics, (),
                         (objectCount, renderObjectCount, renderedObjectCount, graphicObjectCount, GetMemoryStatistics),
                         (), ())

private:
    static void CountObjects();
};

}  // namespace client
