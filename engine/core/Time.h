// The clocks. All count seconds, are kept as doubles and returned as floats; never mix two of them.
//
//     angle += speed * Time::delta();                 // game time: scaled, stops at scale 0
//     if (Time::unscaledTime() > due) Release();      // runs on while the game is paused
#pragma once

#include "engine/core/Claimed.h"

namespace engine {

class Time {
public:
    // During a fixed step, delta(), time() and exactTime() are those of the step.
    static float delta() { return float(now_.delta); }
    static float time() { return float(now_.time); }
    static double exactTime() { return now_.time; }
    static float unscaledDelta() { return float(now_.unscaledDelta); }
    static float unscaledTime() { return float(now_.unscaledTime); }
    static double exactUnscaledTime() { return now_.unscaledTime; }
    static float scale() { return scale_; }
    // Sets the scale that holds while nobody claims another. Values below 0 count as 0; throws for infinity and NaN.
    static void SetScale(float scale);
    // Sets the scale for as long as the claim lasts.
    static void SetScale(float scale, Claim<float>& claim);
    // Returns the scale that would hold without this claim and all later ones.
    static float ScaleBelow(const Claim<float>& claim) { return claim.Below(scale_); }

    static float fixedDelta() { return float(fixedDelta_); }

    // The longest time that a program should pass to World::Frame: after a hang or a break in the debugger, the game
    // goes on as if no more had passed.
    static constexpr double longestFrame = 0.25;
    // For work that is done at intervals: adds the time of this frame to `passed`. Returns whether the interval is over,
    // and if so begins the next one.
    static bool IsDue(float& passed, float interval) {
        passed += delta();
        if (passed < interval) return false;
        passed = 0;
        return true;
    }
    static int frameCount() { return int(frameCount_); }
    // Real time since the start of the program, which also passes within a frame. Once a test has set it, it stands
    // still until it is set again; std::nullopt lets it run on.
    static double realTime();
    static void SetRealTime(std::optional<double> seconds) { setTime_ = seconds; }
    // The real time in milliseconds, which also passes within a frame. Works on any thread and may wrap around.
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
