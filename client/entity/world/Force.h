// The flight of something that a blow throws up: it rises, falls and bounces until it lies.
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

    // Rises by `flyHeight` in `flytime` seconds; `bouncing` is what each landing leaves of it.
    Force(float curHeight, float flyHeight, float flytime, float bouncing, float maxHeight, Ease func,
          OnLandingEvent onlanding)
        : mOnLanding(std::move(onlanding)) {
        HitByImpluse(curHeight, flyHeight, flytime, bouncing, maxHeight, func);
    }
    // Another blow on the way.
    void HitByImpluse(float curHeight, float flyHeight, float flytime, float bouncing, float maxHeight, Ease func);
    // The height now.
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
