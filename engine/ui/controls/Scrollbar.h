// Shows which part of some longer content is visible, and scrolls it.
#pragma once

#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/controls/Slider.h"

namespace engine {

class Scrollbar : public Selectable, public InitializeDragHandler, public DragHandler {
public:
    Ref<RectTransform> handleRect;
    SliderDirection direction = SliderDirection::LeftToRight;
    ControlEvent<float> onValueChanged;  // also fired when the value is set by code

    float value() const { return value_; }  // 0 to 1
    void SetValue(float value);
    float size() const { return size_; }  // length of the handle, as a share of the track
    void SetSize(float size);

    void OnPointerDown(PointerEventData& event) override;
    void OnInitializeDrag(PointerEventData& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEventData& event) override;
    void OnEnable() override;
    void LateUpdate() override {
        if (parts_.AreOthers(handleRect, direction)) Show();
    }

    BOOST_DESCRIBE_CLASS(Scrollbar, (Selectable), (handleRect, direction, onValueChanged, value, SetValue), (),
                         (value_, size_))

private:
    void Show();
    // the pointer's position along the track, from 0 to 1
    std::optional<float> ShareAt(const PointerEventData& event) const;
    bool upright() const { return direction >= SliderDirection::BottomToTop; }
    bool reversed() const {
        return direction == SliderDirection::RightToLeft || direction == SliderDirection::TopToBottom;
    }

    float value_ = 0, size_ = 0.2f, grip_ = 0;
    Seen<Ref<RectTransform>, SliderDirection> parts_;
};

}  // namespace engine
