// Which slot gets an item that is dropped: the first of the list that it touches, not the one that it covers most.
#include "client/gui/handlers/CSGUIDragMoveItem.h"
#include "engine/ui/events/EventSystem.h"

namespace client {

Rect CSGUIDragMoveItem::RectToScreenPos(const RectTransform& rt, const Camera* cam) {
    const std::array<Vec3, 4> corners = rt.worldCorners();
    const Vec2 low = ScreenPlace::Of(corners[0], cam), high = ScreenPlace::Of(corners[2], cam);
    return Rect::MinMax(low.x, low.y, high.x, high.y);
}

int CSGUIDragMoveItem::FindTarget() const {
    if (!m_MoveItem) return -1;
    const Rect dropped = RectToScreenPos(*m_MoveItem, camera());
    for (size_t i = 0; i < m_LstTargetRtsf.size(); ++i) {
        const RectTransform* target = m_LstTargetRtsf[i].get();
        if (target && target != &transform() && RectToScreenPos(*target, camera()).Overlaps(dropped)) return int(i);
    }
    return -1;
}

void CSGUIDragMoveItem::OnEndDrag(PointerEventData&) {
    const int target = FindTarget();
    if (m_MoveItem) m_MoveItem->SetLocalScale(Vec3::zero);
    m_LockClick = false;
    const Ref<CSGUIDragMoveItem> self = this;
    if (target >= 0) OnOverlapsAction(target);
    if (self) OnEndDragAction();
}

}  // namespace client
