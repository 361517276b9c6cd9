// The clocks. Seconds, kept as doubles, handed out as floats; never mix two of them.
//
//     angle += speed * Time::delta();                 // game time: scaled, stops at scale 0
//     if (Time::unscaledTime() > due) Release();      // runs on while the game is paused
#pragma once

#include "engine/core/Claimed.h"

namespace engine {

class Time {
public:
    // Inside a fixed step these are the step's own.
    static float delta() { return float(now_.delta); }
    static float time() { return float(now_.time); }
    static double exactTime() { return now_.time; }
    static float unscaledDelta() { return float(now_.unscaledDelta); }
    static float unscaledTime() { return float(now_.unscaledTime); }
    static double exactUnscaledTime() { return now_.unscaledTime; }
    static float scale() { return scale_; }
    // While nobody wants another one. Below 0 means 0; throws for what is no number.
    static void SetScale(float scale);
    // For as long as the claim lasts.
    static void SetScale(float scale, Claim<float>& claim);
    // What it would be without this claim.
    static float ScaleBelow(const Claim<float>& claim) { return claim.Below(scale_); }

    static float fixedDelta() { return float(fixedDelta_); }

    // After a hang or a break in the debugger the game goes on as if no more had passed.
    static constexpr double longestFrame = 0.25;
    static int frameCount() { return int(frameCount_); }
    // Since start, running on inside a frame. Once a test sets it, it stands there until it is set again; none lets it
    // run on.
    static double realTime();
    static void SetRealTime(std::optional<double> seconds) { setTime_ = seconds; }
    // The system's millisecond tick: any thread, may wrap, runs on inside a frame.
    static uint32_t Milliseconds();

private:
    friend class World;
    struct Clock {
        double time = 0, delta = 0, unscaledTime = 0, unscaledDelta = 0;
    };
    static Clock now_;
    static constexpr double fixedDelta_ = 0.02;
    static double fixedTime_;
    static Claimed<float> scale_;
    static int64_t frameCount_;
    static std::optional<double> setTime_;
};

}  // namespace engine
