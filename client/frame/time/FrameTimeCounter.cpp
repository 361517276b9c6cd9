#include "client/frame/time/FrameTimeCounter.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

void FrameTimeCounter::Reset() {
    std::fill(m_fpsSamples.begin(), m_fpsSamples.end(), int16_t(0));
    m_indexSample = m_fpsSamplesCount = 0;
    currentFPS_ = averageFPS_ = sum_ = 0;
    averageUnscaledDeltaTime_ = 0;
}

void FrameTimeCounter::Update() {
    if (m_fpsSamples.empty()) Init();
    const float delta = Time::unscaledDelta();
    const float rate = std::nearbyint(1 / delta);
    const bool isFast = rate > MAX_FPS;
    if (!isFast || wasFast_)
        currentFPS_ = int(std::min(rate, float(MAX_FPS)));
    else if (std::exchange(debugLog, false))
        LogError("[DEBUG] [FrameTimeCounter] FPS error currentFPS={} m_unscaledDeltaTime={}", rate, delta);
    wasFast_ = isFast;

    m_indexSample = (m_indexSample + 1) % m_fpsSamplesCapacity;
    sum_ += currentFPS_ - std::exchange(m_fpsSamples[m_indexSample], int16_t(currentFPS_));
    m_fpsSamplesCount = std::min(m_fpsSamplesCount + 1, m_fpsSamplesCapacity);
    averageFPS_ = sum_ / int(m_fpsSamplesCount);
    averageUnscaledDeltaTime_ = 1 / float(averageFPS_);
}

}  // namespace client
