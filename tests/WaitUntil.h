// Waits until a condition holds, for example that another thread has finished its work. Checks it every millisecond,
// and calls the second function, if given, before each wait. Returns false after about 20 seconds.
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
