// Numbers that move: a count that runs to its new value, a slider that says how far it is, and the line's delay.
//
//     counter:SetTextCallback(function(value, complete) label:SetText(value) end)
//     counter:RefreshValue(1000)         -- in steps of 100, one in every tenth of a second
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"
#include "engine/core/Variant.h"
#include "engine/ui/controls/Slider.h"

namespace client {

class NumberScroll : public Component {
public:
    float MaxPlayTime = 1, SleepTime = 0.1f;  // seconds: of the whole run, and of one step
    int MinDiff = 1;

    void SetTextCallback(const Delegate<void(double value, bool complete)>& callback) { setTextCallback = callback; }
    void SetValue(double value);
    // While it still runs, it jumps.
    void RefreshValue(double value);

    void Update() override;
    BOOST_DESCRIBE_CLASS(NumberScroll, (Component),
                         (MaxPlayTime, SleepTime, MinDiff, SetTextCallback, SetValue, RefreshValue), (), ())

private:
    void SetText(double value, bool complete);

    Delegate<void(double value, bool complete)> setTextCallback;
    double preferDiff = 0, curNum = 0, newNum = 0;
    bool changeing = false;
    float _time = 0;
};

class SliderWithText : public Component {
public:
    Ref<Graphic> _numText, _numTextPro;
    Ref<Slider> _slider;
    std::string _format = "{0:N0}";
    bool showMaxNum = false;  // the pattern's {1}

    void Init(float value, float minValue, float maxValue);
    void SetValue(float value);
    float GetCurrentValue() const { return _slider ? _slider->value() : 0; }
    void OnSliderValueChange();

    void Awake() override {
        if (!isSet_) SetValue(0);
    }
    BOOST_DESCRIBE_CLASS(SliderWithText, (Component),
                         (_numText, _numTextPro, _slider, _format, showMaxNum, Init, SetValue, GetCurrentValue,
                          OnSliderValueChange),
                         (), ())

private:
    bool isSet_ = false;  // maybe before it wakes
};

// How long the server takes to answer: green, white or red.
class PingUI : public Component {
public:
    Ref<Graphic> ping;
    void ChangeText(const Variant::List& = {});
    void Awake() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(PingUI, (Component), (ping), (), ())
};

}  // namespace client
