#include "engine/ui/controls/Scrollbar.h"

namespace engine {

void Scrollbar::SetValue(float value) {
    value = Clamp01(value);
    if (value == value_) return;
    value_ = value;
    Show();
    onValueChanged.Fire(value_);
}

void Scrollbar::SetSize(float size) {
    constexpr float least = 0.08f;  // the handle must stay large enough for a finger, however long the list is
    size_ = Clamp(size, least, 1.0f);
    Show();
}

void Scrollbar::Show() {
    if (!handleRect) return;
    const float start = (reversed() ? 1 - value_ : value_) * (1 - size_);
    handleRect->SetAnchors(upright() ? Vec2{0, start} : Vec2{start, 0},
                           upright() ? Vec2{1, start + size_} : Vec2{start + size_, 1});
}

void Scrollbar::OnEnable() {
    Selectable::OnEnable();
    Show();
}

std::optional<float> Scrollbar::ShareAt(const PointerEventData& event) const {
    const RectTransform* track = handleRect ? handleRect->parentRect() : nullptr;
    const std::optional<Vec2> at =
        track ? ScreenPlace::ToLocal(*track, event.position, event.pressCamera.get()) : std::nullopt;
    if (!at) return std::nullopt;
    const Rect area = track->rect();
    const float length = upright() ? area.height : area.width;
    return length > 0 ? std::optional((upright() ? at->y - area.y : at->x - area.x) / length) : std::nullopt;
}

void Scrollbar::OnPointerDown(PointerEventData& event) {
    Selectable::OnPointerDown(event);
    const std::optional<float> share = ShareAt(event);
    if (!share || !IsInteractable()) return;
    const float start = (reversed() ? 1 - value_ : value_) * (1 - size_);
    const bool onHandle = *share >= start && *share <= start + size_;
    grip_ = onHandle ? *share - start : size_ / 2;
    if (!onHandle) OnDrag(event);
}

void Scrollbar::OnDrag(PointerEventData& event) {
    const std::optional<float> share = ShareAt(event);
    if (!share || !IsInteractable() || size_ >= 1) return;
    const float value = Clamp01((*share - grip_) / (1 - size_));
    SetValue(reversed() ? 1 - value : value);
}

}  // namespace engine
