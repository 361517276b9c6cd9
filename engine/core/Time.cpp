#include "engine/core/Time.h"

#include "engine/core/Errors.h"

namespace engine {

Time::Clock Time::now_;
double Time::fixedTime_ = 0;
Claimed<float> Time::scale_ = 1;
int64_t Time::frameCount_ = 0;
std::optional<double> Time::setTime_;

// Unlike std::chrono::steady_clock, this also counts the time for which the device sleeps.
static double SecondsSinceBoot() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

static const double start = SecondsSinceBoot();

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
    return SecondsSinceBoot() - start;
}

// Derived from `realTime`, which tests can hold still: limits on the time spent in a frame then don't depend on the
// speed of the machine.
uint32_t Time::Milliseconds() {
    return uint32_t(int64_t(realTime() * 1000));
}

}  // namespace engine
