// Animates a number and reports it to a callback:
//
//     counter.SetCallbacks([&](float gold) { text.SetText(fmt::format("{:.0f}", gold)); }, [] { ... });
//     counter.StartTween(0, 1200);
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/tween/Ease.h"

namespace client {

template <class T>
class TweenValue : public Component {
public:
    using OnValueChange = std::function<void(T)>;
    using OnFinish = std::function<void()>;
    float Duration = 0;
    Ease EaseFunc = Ease::Unset;

    void StartTween(T start, T end) {
        mStart = start;
        mEnd = end;
        mPassed = 0;
        SetEnabled(true);
    }
    void SetCallbacks(OnValueChange cb, OnFinish fb) {
        mOnUpdate = std::move(cb);
        mOnFinish = std::move(fb);
    }

    BOOST_DESCRIBE_CLASS(TweenValue, (Component), (Duration, EaseFunc, StartTween), (), ())

protected:
    float mPassed = 0;
    T mStart{}, mEnd{};
    OnValueChange mOnUpdate;
    OnFinish mOnFinish;
};

class TweenFloat : public TweenValue<float> {
public:
    void Update() override;
    BOOST_DESCRIBE_CLASS(TweenFloat, (TweenValue<float>), (), (), ())
};

}  // namespace client
