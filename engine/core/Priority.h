// The order of waiting work: lower numbers come first, and then what came earlier. The number can change while the work
// waits, such as when a window needs a texture that nobody was in a hurry for:
//
//     const Priority priority = std::make_shared<std::atomic<int>>(6);
//     ThreadPool::Shared().Start(priority, work);
//     *priority = 2;
#pragma once

#include "engine/Common.h"

namespace engine {

using Priority = std::shared_ptr<std::atomic<int>>;

template <class Work>
using WaitingWork = std::deque<std::pair<Priority, Work>>;

template <class Work>
Work TakeNext(WaitingWork<Work>& waiting) {
    const auto next = std::ranges::min_element(waiting, {}, [](const auto& each) { return each.first->load(); });
    Work work = std::move(next->second);
    waiting.erase(next);
    return work;
}

}  // namespace engine
