#include "engine/platform/Application.h"

#include <thread>

#include "engine/core/Time.h"

namespace engine {

void Application::HoldBack(double frameBegin, int otherwise) {
    const int rate = targetFrameRate > 0 ? targetFrameRate : otherwise;
    // Sleeps a little less than a frame: threads wake up late, and would miss the next refresh of the screen.
    const double left = rate > 0 ? frameBegin + 0.95 / rate - Time::realTime() : 0;
    if (left > 0) std::this_thread::sleep_for(std::chrono::duration<double>(left));
}

}  // namespace engine
