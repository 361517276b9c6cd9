#include "client/frame/time/BriskWithCallback.h"

#include "engine/core/Time.h"

namespace client {

void BriskWithCallback::Awake() {
    if (!HasDelayCallback()) SetEnabled(false);
}

void BriskWithCallback::StartDelayCallback(float delay, DelayCallback cb, int times, Variant::List args) {
    mDuetime = Time::exactUnscaledTime() + delay;
    mDuration = delay;
    mDelayCallback = std::move(cb);
    mDelayArgs = std::move(args);
    mTimes = times;
    SetEnabled(true);
}

void BriskWithCallback::StopDelayCallback() {
    mDelayCallback = nullptr;
    mDelayArgs.clear();
    SetEnabled(false);
}

void BriskWithCallback::CallDelayCallback() {
    DelayCallback callback = std::move(mDelayCallback);
    Variant::List args = std::move(mDelayArgs);
    StopDelayCallback();
    callback(args);  // may start the next delay
}

void BriskWithCallback::Update() {
    if (Time::exactUnscaledTime() < mDuetime) return;
    if (mTimes-- <= 1) return CallDelayCallback();
    mDuetime = Time::exactUnscaledTime() + mDuration;
    DelayCallback callback = mDelayCallback;
    Variant::List args = mDelayArgs;
    callback(args);
}

}  // namespace client
