#include "engine/platform/Application.h"

#include <thread>

#include "engine/core/Time.h"

namespace engine {

void Application::HoldBack(double frameBegin, int otherwise) {
    const int rate = targetFrameRate > 0 ? targetFrameRate : otherwise;
    // A little less than a frame: who sleeps wakes late, and would miss the screen's next turn.
    const double left = rate > 0 ? frameBegin + 0.95 / rate - Time::realTime() : 0;
    if (left > 0) std::this_thread::sleep_for(std::chrono::duration<double>(left));
}

}  // namespace engine
