// A value within a range, shown by a bar and a handle that can be dragged. Without a handle it is only a display, such
// as for progress or health.
#pragma once

#include "engine/ui/Seen.h"
#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

enum class SliderDirection { LeftToRight = 0, RightToLeft = 1, BottomToTop = 2, TopToBottom = 3 };
BOOST_DESCRIBE_ENUM(SliderDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

class Slider : public Selectable, public InitializeDragHandler, public DragHandler, public MoveHandler {
public:
    // Both are resized inside their parents. If `fillRect` has an image of the type Filled, its fill amount is set
    // instead.
    Ref<RectTransform> fillRect, handleRect;
    ControlEvent<float> onValueChanged;  // also fired when the value is set by code

    float value() const { return wholeNumbers_ ? std::round(value_) : value_; }
    void SetValue(float value);
    float normalizedValue() const { return InverseLerp(minValue_, maxValue_, value()); }
    void SetNormalizedValue(float share) { SetValue(Lerp(minValue_, maxValue_, share)); }
    float maxValue() const { return maxValue_; }
    void SetMinValue(float value) {
        minValue_ = value;
        SetValue(value_);
        Show();
    }
    void SetMaxValue(float value) {
        maxValue_ = value;
        SetValue(value_);
        Show();
    }
    void SetWholeNumbers(bool whole) {
        wholeNumbers_ = whole;
        SetValue(value_);
        Show();
    }

    void OnPointerDown(PointerEventData& event) override;
    void OnInitializeDrag(PointerEventData& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEventData& event) override;
    void OnMove(MoveDirection direction) override;
    void OnEnable() override;
    void LateUpdate() override {
        if (parts_.AreOthers(fillRect, handleRect)) Show();
    }

    BOOST_DESCRIBE_CLASS(Slider, (Selectable),
                         (fillRect, handleRect, onValueChanged, value, SetValue, SetNormalizedValue, SetMinValue,
                          SetMaxValue),
                         (), (value_, minValue_, maxValue_, wholeNumbers_, direction_))

private:
    void Show();
    void Follow(const PointerEventData& event);
    bool upright() const { return direction_ >= SliderDirection::BottomToTop; }
    bool reversed() const {
        return direction_ == SliderDirection::RightToLeft || direction_ == SliderDirection::TopToBottom;
    }

    float value_ = 0, minValue_ = 0, maxValue_ = 1;
    bool wholeNumbers_ = false;
    SliderDirection direction_ = SliderDirection::LeftToRight;
    float grip_ = 0;  // distance of the finger from the handle's centre when the drag began, along the slider
    Seen<Ref<RectTransform>, Ref<RectTransform>> parts_;
};

}  // namespace engine
