#include "client/ui/touch/UIPolygon.h"

#include "client/frame/GameFrame.h"
#include "engine/core/Log.h"

namespace client {

PolygonCollider* UIPolygon::polygon() {
    if (!_polygon) _polygon = GetComponent<PolygonCollider>();
    return _polygon.get();
}

bool UIPolygon::IsRaycastLocationValid(const Vec2& screenPoint, Camera*) {
    const Vec3 point{screenPoint.x, screenPoint.y, 0};
    const Camera* camera = GameFrame::UICamera.GetCamera(uiCameraIndex);
    IsOverlapPoint = polygon() && polygon()->Contains(camera ? camera->ScreenToWorld(point) : point);
    return IsOverlapPoint;
}

void UIPolygonButton::OnPointerClick(PointerEventData&) {
    if (polygon.empty()) return LogWarning("polygon not have reference");
    if (std::any_of(polygon.begin(), polygon.end(), [](const auto& each) { return each && each->IsOverlapPoint; }))
        onClick.Fire();
}

}  // namespace client
