#include "engine/ui/controls/OnScreenStick.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"

namespace engine {

void OnScreenStick::OnEnable() {
    seen_ = {};
    LookAtBase();
}
void OnScreenStick::LookAtBase() {
    if (held_ || !seen_.AreOthers(base, dynamic)) return;
    Show(!dynamic);
}
void OnScreenStick::OnDisable() {
    Release();
}

void OnScreenStick::Show(bool visible) {
    if (base) base->SetLocalScale(visible ? Vec3::one : Vec3::zero);
}

void OnScreenStick::OnPointerDown(PointerEventData& event) {
    LookAtBase();
    if (held_ || !base) return;
    held_ = true;
    home_ = base->anchoredPosition();
    finger_ = event.pointerId;
    value_ = {};
    if (dynamic) {
        if (const auto at =
                ScreenPlace::ToWorld(RectTransform::Of(sceneObject()), event.position, event.pressCamera.get()))
            base->SetPosition(*at);
        Show(true);
    }
    onMoveStart.Fire();
    if (held_) OnDrag(event);
}

void OnScreenStick::OnDrag(PointerEventData& event) {
    if (!held_ || event.pointerId != finger_ || !base || radius <= 0) return;
    const std::optional<Vec2> at = ScreenPlace::ToLocal(*base, event.position, event.pressCamera.get());
    if (!at) return;
    Vec2 way = (*at - base->rect().center()) / radius;
    if (way.length() > 1) way = way.normalized();
    if (thumb) thumb->SetAnchoredPosition(way * radius);
    value_ = way.length() < deadZone ? Vec2{} : way;
}

void OnScreenStick::OnPointerUp(PointerEventData& event) {
    if (event.pointerId == finger_) Release();
}

void OnScreenStick::Release() {
    if (!std::exchange(held_, false)) return;
    value_ = {};
    if (thumb) thumb->SetAnchoredPosition({});
    if (base) base->SetAnchoredPosition(home_);
    Show(!dynamic);
    onMoveEnd.Fire();
}

void OnScreenStick::Update() {
    if (held_) return onMove.Fire(value_);
    LookAtBase();
    const RectTransform& area = RectTransform::Of(sceneObject());
    const Camera* camera = Canvas::CameraOf(area);
    const std::vector<Touch>& touches = Input::touches();
    const bool touched = std::any_of(touches.begin(), touches.end(), [&](const Touch& touch) {
        return ScreenPlace::Contains(area, touch.position, camera);
    });
    if (dynamic && !touched) idleTimestamp_ = float(Time::realTime());
}

}  // namespace engine
