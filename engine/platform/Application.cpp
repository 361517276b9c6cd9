#include "engine/platform/Application.h"

#include <thread>

#include "engine/core/Time.h"

namespace engine {

void Application::HoldBack(double frameBegin, int otherwise) {
    const int rate = targetFrameRate > 0 ? targetFrameRate : otherwise;
    const double left = rate > 0 ? frameBegin + 1.0 / rate - Time::realTime() : 0;
    if (left > 0) std::this_thread::sleep_for(std::chrono::duration<double>(left));
}

}  // namespace engine
