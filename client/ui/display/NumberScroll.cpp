#include "client/ui/display/NumberScroll.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"
#include "engine/text/Format.h"
#include "engine/ui/text/AnyText.h"

namespace client {

namespace {
void Write(const Ref<Graphic>& text, const std::string& words) {
    if (auto* any = dynamic_cast<AnyText*>(text.get())) any->SetText(words);
}
}  // namespace

void NumberScroll::SetText(double value, bool complete) {
    const auto callback = setTextCallback;
    callback ? callback(value, complete) : LogError("未设置setTextCallback");
}

void NumberScroll::SetValue(double value) {
    curNum = newNum = value;
    changeing = false;
    SetText(value, true);
}

void NumberScroll::RefreshValue(double value) {
    if (value == newNum) return;
    const double steps = std::floor(MaxPlayTime / SleepTime);
    if (changeing || SleepTime <= 0 || steps < 1) return SetValue(value);
    newNum = value;
    const double step = RoundHalfEven((value - curNum) / steps);
    preferDiff = step > 0 || value > curNum ? std::max(step, double(MinDiff)) : std::min(step, -double(MinDiff));
    _time = 0;
    changeing = true;
}

void NumberScroll::Update() {
    if (!changeing) return;
    if (!Time::IsDue(_time, SleepTime)) return;
    const double next = curNum + preferDiff;
    if (preferDiff == 0 || (preferDiff > 0 ? newNum <= next : newNum >= next)) return SetValue(newNum);
    curNum = next;
    SetText(next, false);
}

// ---- sliders

void SliderWithText::Init(float value, float minValue, float maxValue) {
    if (!_slider) return;
    _slider->SetMinValue(minValue);
    _slider->SetMaxValue(maxValue);
    SetValue(value);
}
void SliderWithText::SetValue(float value) {
    isSet_ = true;
    if (_slider) _slider->SetValue(value);
    OnSliderValueChange();
}
void SliderWithText::OnSliderValueChange() {
    if (!_slider) return;
    const std::string text =
        showMaxNum ? FormatText(_format, _slider->value(), _slider->maxValue()) : FormatText(_format, _slider->value());
    Write(_numText, text);
    Write(_numTextPro, text);
}

}  // namespace client
