#include "client/gui/handlers/CSGUIDragMoveItem.h"

#include "client/frame/GameFrame.h"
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
void CSGUIDragListeners::OnPointerClick(PointerEventData& event) {
    if (IsDragged) return;
    const Ref<CSGUIDragListeners> self = this;
    OnClick.Fire();
    if (self) OnPointClickAction.Fire(event);
}

// ---- CSGUIDragMoveItem

Camera* CSGUIDragMoveItem::camera() const {
    return GameFrame::UICamera.GetCamera(m_CameraIdx);
}

void CSGUIDragMoveItem::OnBeginDrag(PointerEventData&) {
    m_LockClick = true;
    if (m_MoveItem) m_MoveItem->SetLocalScale(Vec3::one);
    OnBeginDragAction();
}

void CSGUIDragMoveItem::OnDrag(PointerEventData& event) {
    if (m_MoveItem) {
        const RectTransform* plane = m_MoveItem->parentRect();
        if (const auto at = ScreenPlace::ToWorld(plane ? *plane : *m_MoveItem, event.position, camera()))
            m_MoveItem->SetPosition(*at);
        const Vec3 local = m_MoveItem->localPosition();
        m_MoveItem->SetLocalPosition({local.x, local.y, 0});
    }
    OnDragAction();
}

void CSGUIDragMoveItem::OnPointerClick(PointerEventData&) {
    if (m_LockClick) return;
    const Ref<CSGUIDragMoveItem> self = this;
    OnClick.Fire();
    if (self) OnClickAction();
}

}  // namespace client
