// The vertical movement of an object that a hit throws up: it rises, falls and bounces until it lies still.
//
//     Force blow(0, 2, 0.5f, 0.4f, 5, Ease::OutQuad, [&] { Lie(); });
//     while (blow.IsUseful()) height = blow.Tick(delta);
#pragma once

#include "client/Common.h"
#include "engine/tween/Ease.h"

namespace client {

class Force {
public:
    using OnLandingEvent = std::function<void()>;
    static constexpr float sGravity = -10, sMinFloatHeight = 0.25f;

    // The object rises to `flyHeight` within `flytime` seconds. `bouncing` is the fraction of the height that remains
    // after each landing.
    Force(float curHeight, float flyHeight, float flytime, float bouncing, float maxHeight, Ease func,
          OnLandingEvent onlanding)
        : mOnLanding(std::move(onlanding)) {
        HitByImpluse(curHeight, flyHeight, flytime, bouncing, maxHeight, func);
    }
    // Applies another hit during the flight.
    void HitByImpluse(float curHeight, float flyHeight, float flytime, float bouncing, float maxHeight, Ease func);
    // Advances the flight and returns the new height.
    float Tick(float deltatime);
    float ReachTop(float y) const { return std::min(y, mMaxHeight); }
    bool IsUseful() const { return mUsefull; }

private:
    void Bounding();

    OnLandingEvent mOnLanding;
    Ease mEaseFunc = Ease::Linear;
    float mSpeed = 0, mBouncing = 0, mMaxHeight = 0, mHitFlyHeight = 0, mFlyUpTime = 0, mFlyUpTimePass = 0,
          mCurHeight = 0;
    bool mUsefull = true;
};

}  // namespace client
