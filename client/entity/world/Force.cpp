#include "client/entity/world/Force.h"

namespace client {

void Force::HitByImpluse(float curHeight, float flyHeight, float flytime, float bouncing, float maxHeight, Ease func) {
    mSpeed = mFlyUpTimePass = 0;
    mCurHeight = curHeight;
    mHitFlyHeight = flyHeight;
    mFlyUpTime = flytime;
    mBouncing = bouncing;
    mMaxHeight = maxHeight;
    mEaseFunc = func;
    mUsefull = true;
}

float Force::Tick(float deltatime) {
    mFlyUpTimePass += deltatime;
    if (mFlyUpTimePass < mFlyUpTime)
        return mCurHeight = ReachTop(mHitFlyHeight * Evaluate(mEaseFunc, mFlyUpTimePass / mFlyUpTime));
    mSpeed += sGravity * deltatime;
    mCurHeight = ReachTop(mCurHeight + mSpeed * deltatime);
    if (mCurHeight < 0) {
        mCurHeight = 0;
        Bounding();
    }
    return mCurHeight;
}

void Force::Bounding() {
    const float bounce = std::abs(mBouncing * mSpeed * mSpeed / (2 * sGravity));
    mSpeed = 0;
    if (bounce < sMinFloatHeight) {
        mUsefull = false;
        if (mOnLanding) mOnLanding();
        return;
    }
    mHitFlyHeight = bounce;
    mFlyUpTimePass = 0;
    mFlyUpTime *= mBouncing;
}

}  // namespace client
