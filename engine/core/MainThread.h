// Game state lives on the main thread. Workers hand their results over here:
//
//     MainThread::Post([result = std::move(result)] { Deliver(result); });   // runs at the head of the next frame
#pragma once

#include "engine/core/Priority.h"

namespace engine {

bool IsMainThread();
// Debug builds abort here if the caller isn't on the main thread.
void AssertMainThread();

class MainThread {
public:
    // Makes the calling thread the main thread. Before the first call, the thread that ran the static initialisers
    // counts as the main thread.
    static void Adopt();
    static void Post(std::function<void()> work);
    // Runs the work that was posted before the call, in order. An error is logged, and the rest still runs.
    static void Drain();

    // The main thread's own work that takes milliseconds, such as uploading a large texture. Runs in order at the heads of
    // the next frames, each of which spends around a quarter of its time on this.
    static void Spread(std::function<void()> work);
    // Calls `begin`, and then `done` after all work that `begin` has passed to Spread. That work comes before any for which
    // nobody waits, and is ordered by the priority.
    static void Await(const Priority& priority, const std::function<void()>& begin, std::function<void()> done);
};

}  // namespace engine
