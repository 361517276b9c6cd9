// Calls back after a delay, once or several times. Runs on while the game is paused.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Delegate.h"
#include "engine/core/Variant.h"

namespace client {

class BriskWithCallback : public Component {
public:
    using DelayCallback = Delegate<void(const Variant::List& args)>;

    // `times` calls, `delay` seconds apart; at least one. Replaces what was pending.
    void StartDelayCallback(float delay, DelayCallback cb, int times = 0, Variant::List args = {});
    void StopDelayCallback();
    // Makes the last call now.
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
