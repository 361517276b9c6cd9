// Waits until another thread's work is done, checking every millisecond. Returns false if it takes too long.
//
//     ASSERT_TRUE(WaitUntil([&] { return request.isDone(); }, [&] { world.Frame(0.02f); }));
#pragma once

#include <chrono>
#include <thread>

template <class Ready, class Step>
bool WaitUntil(Ready ready, Step step) {
    for (int i = 0; i < 20'000 && !ready(); ++i) {
        step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return ready();
}
template <class Ready>
bool WaitUntil(Ready ready) {
    return WaitUntil(ready, [] {});
}
