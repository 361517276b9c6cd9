#include "client/ui/touch/CSGUIDragMoveItem.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

// ---- CSGUIDragListeners

void CSGUIDragListeners::OnBeginDrag(PointerEventData& event) {
    IsDragged = true;
    OnBeginDragAction(event);
}
void CSGUIDragListeners::OnEndDrag(PointerEventData& event) {
    IsDragged = false;
    OnEndDragAction(event);
}
// Reports a click, unless it ends a drag. IsDragged alone isn't enough: it is reset if the object is deactivated and
// activated again during a drag.
void CSGUIDragListeners::OnPointerClick(PointerEventData& event) {
    if (IsDragged || event.dragging) return;
    const Ref<CSGUIDragListeners> self = this;
    OnClick.Fire();
    if (self) OnPointClickAction.Fire(event);
}

// ---- CSGUIDragMoveItem

void CSGUIDragMoveItem::OnBeginDrag(PointerEventData& event) {
    if (std::exchange(m_LockClick, true)) return;
    finger_ = event.pointerId;
    if (m_MoveItem) m_MoveItem->SetLocalScale(Vec3::one);
    OnBeginDragAction();
}

void CSGUIDragMoveItem::OnDrag(PointerEventData& event) {
    if (!m_LockClick || event.pointerId != finger_) return;
    if (m_MoveItem) {
        if (m_MoveItem->localScale() == Vec3::zero) m_MoveItem->SetLocalScale(Vec3::one);
        const RectTransform* plane = m_MoveItem->parentRect();
        if (const auto at =
                ScreenPlace::ToWorld(plane ? *plane : *m_MoveItem, event.position, Canvas::CameraOf(*m_MoveItem)))
            m_MoveItem->SetPosition(*at);
        const Vec3 local = m_MoveItem->localPosition();
        m_MoveItem->SetLocalPosition({local.x, local.y, 0});
        place_ = m_MoveItem->localPosition();
    }
    const Ref<CSGUIDragMoveItem> self = this;
    OnDragAction();
    if (self && m_MoveItem) place_ = m_MoveItem->localPosition();
}

void CSGUIDragMoveItem::LetGo() {
    m_LockClick = false;
    if (m_MoveItem) m_MoveItem->SetLocalScale(Vec3::zero);
}

void CSGUIDragMoveItem::OnEndDrag(PointerEventData& event) {
    if (!m_LockClick || event.pointerId != finger_) return;
    if (m_MoveItem) m_MoveItem->SetLocalPosition(place_);
    const int target = event.used ? -1 : FindTarget();  // `used`: the drag was cancelled
    LetGo();
    const Ref<CSGUIDragMoveItem> self = this;
    if (target >= 0) OnOverlapsAction(target);
    if (self) OnEndDragAction();
}

// Ends a running drag and notifies its listeners, since an inactive object doesn't get OnEndDrag.
void CSGUIDragMoveItem::OnDisable() {
    if (!m_LockClick) return;
    LetGo();
    OnEndDragAction();
}

Rect CSGUIDragMoveItem::RectToScreenPos(const RectTransform& rt, const Camera* cam) {
    const std::array<Vec3, 4> corners = rt.worldCorners();
    const Vec2 low = ScreenPlace::Of(corners[0], cam), high = ScreenPlace::Of(corners[2], cam);
    return Rect::MinMax(low.x, low.y, high.x, high.y);
}

// Returns the first target in the list that the item overlaps, not the one it covers most. Inactive targets are
// skipped.
int CSGUIDragMoveItem::FindTarget() const {
    if (!m_MoveItem) return -1;
    const auto placeOf = [](const RectTransform& rect) { return RectToScreenPos(rect, Canvas::CameraOf(rect)); };
    const Rect dropped = placeOf(*m_MoveItem);
    for (size_t i = 0; i < m_LstTargetRtsf.size(); ++i) {
        const RectTransform* target = m_LstTargetRtsf[i].get();
        if (!target || target == &transform() || !target->sceneObject().activeInHierarchy()) continue;
        const Rect place = placeOf(*target);
        if (place.width != 0 && place.Overlaps(dropped)) return int(i);
    }
    return -1;
}

void CSGUIDragMoveItem::OnPointerClick(PointerEventData& event) {
    if (m_LockClick || event.dragging) return;
    const Ref<CSGUIDragMoveItem> self = this;
    OnClick.Fire();
    if (self) OnClickAction();
}

}  // namespace client
