// Game state lives on the main thread. Workers hand their results over here:
//
//     MainThread::Post([result = std::move(result)] { Deliver(result); });   // runs at the head of the next frame
#pragma once

#include "engine/Common.h"

namespace engine {

bool IsMainThread();
// Debug builds stop here when game state is touched from a worker.
void AssertMainThread();

class MainThread {
public:
    // Makes the calling thread the main one. The thread that runs static initialisers is it until then.
    static void Adopt();
    static void Post(std::function<void()> work);
    // Runs what was posted before the call, in order; an error is logged and the rest runs.
    static void Drain();
};

}  // namespace engine
