#include "engine/ui/controls/Slider.h"

#include "engine/ui/UIImage.h"

namespace engine {

void Slider::SetValue(float value) {
    value = Clamp(value, std::min(minValue_, maxValue_), std::max(minValue_, maxValue_));
    if (wholeNumbers_) value = std::round(value);
    if (value == value_) return;
    value_ = value;
    Show();
    onValueChanged.Fire(this->value());
}

void Slider::Show() {
    const float share = normalizedValue(), from = reversed() ? 1 - share : 0, to = reversed() ? 1 : share;
    if (fillRect) {
        auto* image = fillRect->GetComponent<UIImage>();
        if (image && image->imageType() == ImageType::Filled) {
            image->SetFillAmount(share);
        } else {
            fillRect->SetAnchors(upright() ? Vec2{0, from} : Vec2{from, 0}, upright() ? Vec2{1, to} : Vec2{to, 1});
        }
    }
    const float at = reversed() ? 1 - share : share;
    if (handleRect)
        handleRect->SetAnchors(upright() ? Vec2{0, at} : Vec2{at, 0}, upright() ? Vec2{1, at} : Vec2{at, 1});
}

void Slider::OnEnable() {
    Selectable::OnEnable();
    Show();
}

void Slider::Follow(const PointerEventData& event) {
    RectTransform* part = handleRect ? handleRect.get() : fillRect.get();
    RectTransform* track = part ? part->parentRect() : nullptr;
    if (!track) return;
    const std::optional<Vec2> at = ScreenPlace::ToLocal(*track, event.position, event.pressCamera.get());
    const Rect area = track->rect();
    const float length = upright() ? area.height : area.width;
    if (!at || length <= 0) return;
    const float share = Clamp01(((upright() ? at->y - area.y : at->x - area.x) - grip_) / length);
    SetNormalizedValue(reversed() ? 1 - share : share);
}

void Slider::OnPointerDown(PointerEventData& event) {
    Selectable::OnPointerDown(event);
    if (!IsInteractable()) return;
    grip_ = 0;
    const Camera* camera = event.pressCamera.get();
    if (handleRect && ScreenPlace::Contains(*handleRect, event.position, camera)) {
        const std::optional<Vec2> at = ScreenPlace::ToLocal(*handleRect, event.position, camera);
        const Vec2 middle = handleRect->rect().center();
        if (at) grip_ = upright() ? at->y - middle.y : at->x - middle.x;
    } else {
        Follow(event);
    }
}

void Slider::OnDrag(PointerEventData& event) {
    if (IsInteractable()) Follow(event);
}

void Slider::OnMove(MoveDirection to) {
    if (!IsInteractable()) return;
    const float step = (wholeNumbers_ ? 1 : (maxValue_ - minValue_) * 0.1f) * (reversed() ? -1 : 1);
    if (to == (upright() ? MoveDirection::Up : MoveDirection::Right)) SetValue(value_ + step);
    if (to == (upright() ? MoveDirection::Down : MoveDirection::Left)) SetValue(value_ - step);
}

}  // namespace engine
