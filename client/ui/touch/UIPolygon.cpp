#include "client/ui/touch/UIPolygon.h"

#include "engine/core/Log.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

PolygonCollider* UIPolygon::polygon() {
    if (!_polygon) _polygon = GetComponent<PolygonCollider>();
    return _polygon.get();
}

bool UIPolygon::IsRaycastLocationValid(const Vec2& screenPoint, Camera* eventCamera) {
    const std::optional<Vec3> point = ScreenPlace::ToWorld(rectTransform(), screenPoint, eventCamera);
    IsOverlapPoint = point && polygon() && polygon()->Contains(*point);
    return IsOverlapPoint;
}

void UIPolygonButton::OnPointerClick(PointerEventData&) {
    if (polygon.empty()) return LogWarning("polygon not have reference");
    if (std::any_of(polygon.begin(), polygon.end(), [](const auto& each) { return each && each->IsOverlapPoint; }))
        onClick.Fire();
}

}  // namespace client
