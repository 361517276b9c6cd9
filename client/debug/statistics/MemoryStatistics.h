// What the program keeps in memory, as text.
//
//     std::string text = MemoryStatistics::GetMemoryStatistics(true, true);
//
// "alloc" and "reserved" are the whole program's, "brisk" and "briskHeap" those of the scripts. Counting the scene's
// objects walks all of them; without it the last counts stand.
#pragma once

#include "client/Common.h"

namespace client {

class MemoryStatistics {
public:
    static constexpr double MEMORY_DIVIDER = 1048576.0;
    static inline int objectCount = 0, renderObjectCount = 0, renderedObjectCount = 0, graphicObjectCount = 0;

    static std::string GetMemoryStatistics(bool objectData = true, bool poolData = true);
    // One line, with a decimal each.
    static void GetBriefMemoryStatistics(std::string& builder);

    BOOST_DESCRIBE_CLASS(MemoryStatistics, (),
                         (objectCount, renderObjectCount, renderedObjectCount, graphicObjectCount, GetMemoryStatistics),
                         (), ())

private:
    static void CountObjects();
};

}  // namespace client
