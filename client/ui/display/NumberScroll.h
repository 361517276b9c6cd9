// Displays of numbers: one that counts up to a new value, a slider with its value as text, and the network latency.
//
//     counter:SetTextCallback(function(value, complete) label:SetText(value) end)
//     counter:RefreshValue(1000)         -- by default in steps of 100, one every 0.1 seconds
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"
#include "engine/core/Variant.h"
#include "engine/ui/controls/Slider.h"

namespace client {

class NumberScroll : public Component {
public:
    float MaxPlayTime = 1, SleepTime = 0.1f;  // seconds: of the whole count, and of one step
    int MinDiff = 1;

    void SetTextCallback(const Delegate<void(double value, bool complete)>& callback) { setTextCallback = callback; }
    void SetValue(double value);
    // Counts up or down to the value. If a count is already running, shows the new value at once instead.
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
    bool showMaxNum = false;  // also passes the slider's maximum to the format, as {1}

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
    bool isSet_ = false;  // SetValue has been called, perhaps before Awake
};

// Shows the latency of the connection in green, white or red.
class PingUI : public Component {
public:
    Ref<Graphic> ping;
    void ChangeText(const Variant::List& = {});
    void Awake() override;
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(PingUI, (Component), (ping), (), ())
};

}  // namespace client
