// Calls a function after a delay, once or several times. Uses unscaled time, so it continues while the game is paused.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Delegate.h"
#include "engine/core/Variant.h"

namespace client {

class BriskWithCallback : public Component {
public:
    using DelayCallback = Delegate<void(const Variant::List& args)>;

    // Calls `cb` `times` times, at least once, every `delay` seconds. Replaces a pending callback.
    void StartDelayCallback(float delay, DelayCallback cb, int times = 0, Variant::List args = {});
    void StopDelayCallback();
    // Calls the function now, and doesn't call it again after the delay.
    void CallDelayCallback();
    bool HasDelayCallback() const { return bool(mDelayCallback); }

    void Awake() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(BriskWithCallback, (Component), (), (), ())

private:
    double mDuetime = 0;
    float mDuration = 0;
    DelayCallback mDelayCallback;
    Variant::List mDelayArgs;
    int mTimes = 0;
};

}  // namespace client
