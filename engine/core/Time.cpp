#include "engine/core/Time.h"

#include "engine/core/Errors.h"

namespace engine {

Time::Clock Time::now_;
double Time::fixedTime_ = 0;
Claimed<float> Time::scale_ = 1;
int64_t Time::frameCount_ = 0;
std::optional<double> Time::setTime_;

static const auto start = std::chrono::steady_clock::now();

static float Checked(float scale) {
    // The clocks would never recover from an infinite scale.
    if (!std::isfinite(scale)) throw BadArgument(fmt::format("time can't run at scale {}", scale));
    return std::max(scale, 0.0f);
}

void Time::SetScale(float scale) {
    scale_ = Checked(scale);
}

void Time::SetScale(float scale, Claim<float>& claim) {
    claim.Set(scale_, Checked(scale));
}

double Time::realTime() {
    if (setTime_) return *setTime_;
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// Derived from `realTime`, which tests can hold still: limits on the time spent in a frame then don't depend on the
// speed of the machine.
uint32_t Time::Milliseconds() {
    return uint32_t(int64_t(realTime() * 1000));
}

}  // namespace engine
