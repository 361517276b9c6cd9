// Measures the current frame rate and its average over up to 1024 frames. A single frame with a rate above MAX_FPS counts
// as a measuring error: the previous frame's rate is used instead. If several follow each other, they count as MAX_FPS.
#pragma once

#include "client/Common.h"

namespace client {

class FrameTimeCounter {
public:
    static constexpr int MAX_FPS = 120;
    static constexpr size_t m_fpsSamplesCapacity = 1024;

    void Init() { m_fpsSamples.assign(m_fpsSamplesCapacity, 0); }
    void Reset();
    void Update();  // must be called once a frame

    int currentFPS() const { return currentFPS_; }
    int averageFPS() const { return averageFPS_; }
    // seconds; infinite while the average rate is 0
    float averageUnscaledDeltaTime() const { return averageUnscaledDeltaTime_; }
    int fpsSamplesCount() const { return int(m_fpsSamplesCount); }
    bool debugLog = false;  // logs the next rate above MAX_FPS, then switches itself off

private:
    std::vector<int16_t> m_fpsSamples;
    size_t m_indexSample = 0, m_fpsSamplesCount = 0;
    int currentFPS_ = 0, averageFPS_ = 0, sum_ = 0;
    float averageUnscaledDeltaTime_ = 0;
    bool wasFast_ = false;  // whether the last frame's rate was above MAX_FPS
};

}  // namespace client
