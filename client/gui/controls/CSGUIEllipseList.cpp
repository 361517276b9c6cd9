/*
 * Spreads cards evenly over an ellipse and turns them all through one value, m_Scroll_x. Drags set
 * it directly; Update advances it after a flick, while m_CurTime is positive, or during a scroll
 * to a card, while m_ScrollDur isn't negative, and then places the cards anew. A new drag, jump or
 * scroll first calls StopAutoMove, so that two motions never add up.
 */
#include "client/gui/controls/CSGUIEllipseList.h"

#include "client/assets/loaders/CloneUtility.h"
#include "engine/core/Time.h"

namespace client {

// ---- cards

void CSGUIEllipseList::IntializeEditor() {
    CleanupEditor();
    CreateItemListEditor();
    EllipsePosition();
}

void CSGUIEllipseList::CleanupEditor() {
    // Collected before anything is destroyed, as that changes the child lists being read. A card
    // below one of the two nodes is listed twice; its second reference is null by then and is
    // skipped.
    std::vector<Ref<SceneObject>> old;
    for (const ListItem& item : m_ListItems)
        if (item.rectTransform) old.emplace_back(&item.rectTransform->sceneObject());
    for (const Ref<RectTransform>& side : {m_BackParentNode, m_FrontParentNode})
        for (const Transform* child : side ? side->children() : std::vector<Transform*>())
            old.emplace_back(&child->sceneObject());
    for (const Ref<SceneObject>& each : old)
        if (each) DestroyImmediate(*each);
}

void CSGUIEllipseList::CreateItemListEditor() {
    m_ListItems.clear();
    for (int i = 0; i < m_CreateCount; ++i) {
        SceneObject& card = CloneUtility::CloneGameObject(*m_Prefab);
        // The parentID of -1 matches neither side, so the first UpdateListItem gives the card its
        // parent.
        m_ListItems.push_back({-1, &card.GetOrAddComponent<CanvasGroup>(), &RectTransform::Of(card)});
        card.SetActive(true);
    }
}

SceneObject* CSGUIEllipseList::GetItemByIndex(int index) const {
    if (index < 1 || index > int(m_ListItems.size()))
        throw OutOfRange(fmt::format("{} has {} items, but none with the index {}", name(), m_ListItems.size(), index));
    const Ref<RectTransform>& item = m_ListItems[size_t(index) - 1].rectTransform;
    return item ? &item->sceneObject() : nullptr;
}

void CSGUIEllipseList::EllipsePosition() {
    for (size_t i = 0; i < m_ListItems.size(); ++i) {
        // -0.5 half turns is the bottom of the ellipse. With 4 cards and m_Scroll_x 0, the cards
        // get -0.5, 0, 0.5 and 1: bottom, right, top and left.
        const float halfTurns = m_Scroll_x - 0.5f + float(i) / float(m_ListItems.size()) * 2;
        if (m_ListItems[i].rectTransform) UpdateListItem(int(i), PlaceOnPath(halfTurns * kPi, halfTurns));
    }
}

void CSGUIEllipseList::UpdateListItem(int i, const Vec2& onPath) {
    ListItem& item = m_ListItems[size_t(i)];
    item.rectTransform->SetAnchoredPosition3D({onPath.x * m_Width, onPath.y * m_Height, 0});
    const Vec3 scale = Vec3::one * m_ScaleCurve.Evaluate(onPath.y);
    if (scale != item.rectTransform->localScale()) item.rectTransform->SetLocalScale(scale);  // avoids needless updates
    if (item.canvasGroup) item.canvasGroup->SetAlpha(m_AlphaCurve.Evaluate(onPath.y));
    const int side = onPath.y < m_ReparentBaseLine ? 1 : 0;
    if (std::exchange(item.parentID, side) != side)
        item.rectTransform->SetParent((side == 1 ? m_FrontParentNode : m_BackParentNode).get(), Placement::Local);
}

// ---- turning

void CSGUIEllipseList::Update() {
    if (m_CurTime > 0) {
        // The curve is read from 1 down to 0, so the default one slows the list to a standstill. A
        // m_MoveTime of 1 lasts about 50 frames.
        m_Scroll_x += Time::delta() * m_MoveCurve.Evaluate(m_CurTime / m_MoveTime) * float(m_Direction);
        m_CurTime -= 0.02f;  // a fixed step per frame, however long the frame takes
    }
    if (m_ScrollDur >= 0 && m_ScrollDur <= m_TweenTime) {
        m_ScrollDur += Time::delta();
        // The step that reaches m_TweenTime sets exactly end_, so the card doesn't stop beside its
        // place.
        m_Scroll_x = m_ScrollDur < m_TweenTime ? std::lerp(start_, end_, m_ScrollDur / m_TweenTime) : end_;
    } else {
        m_ScrollDur = -1;
    }
    EllipsePosition();
}

void CSGUIEllipseList::StopAutoMove() {
    // Drops the pending EndAutoScroll of an earlier flick, which would otherwise report a
    // selection during the new motion.
    CancelInvoke();
    m_CurTime = 0;
    m_Direction = 1;
    m_ScrollDur = -1;
}

void CSGUIEllipseList::JumpToIndex(int index) {
    if (index < 1 || index > m_CreateCount) return;
    StopAutoMove();
    m_Scroll_x = PositionOf(index);
}

void CSGUIEllipseList::ScrollToIndex(int index) {
    if (index < 1 || index > m_CreateCount) return;
    StopAutoMove();
    // Brings the value into one turn without moving a card: -0.5 becomes 1.5, the same angle.
    m_Scroll_x = std::fmod(m_Scroll_x, 2.0f);
    if (m_Scroll_x < 0) m_Scroll_x += 2;
    start_ = m_Scroll_x;
    end_ = PositionOf(index);
    // The card is also in front one full turn further or back. From 0.25 to card 2 of 4, at 1.5,
    // the way is 1.25, but to -0.5 it is only 0.75.
    for (const float other : {PositionOf(index) + 2, PositionOf(index) - 2})
        if (std::abs(other - start_) < std::abs(end_ - start_)) end_ = other;
    m_ScrollDur = 0;
}

void CSGUIEllipseList::OnBeginDrag(PointerEventData& event) {
    if (IsTurnedByOther(event)) return;
    StopAutoMove();
    m_TouchData = event;
    m_Drag_x = m_Scroll_x;
    m_Draging_x = event.position.x;
    onDragBegin.Invoke();
}

void CSGUIEllipseList::OnDrag(PointerEventData& event) {
    if (!m_TouchData || IsTurnedByOther(event)) return;
    m_TouchData = event;
    // Measured from the start of the drag instead of summed up per event. At m_TouchSpeed 1, a
    // movement by 500 adds 0.5, a quarter turn.
    m_Scroll_x = m_Drag_x + (event.position.x - event.pressPosition.x) * m_TouchSpeed * 0.001f;
    m_Draging_x = event.position.x;
    onDrag.Invoke();
}

void CSGUIEllipseList::OnEndDrag(PointerEventData& event) {
    if (!m_TouchData || IsTurnedByOther(event)) return;
    // If the finger moved in the frame of its release, OnDrag has already handled that movement. `rest` is then 0, so
    // the event's delta is used instead.
    const float rest = event.position.x - m_Draging_x, flick = rest != 0 ? rest : event.delta.x;
    if (std::abs(flick) > 10) {
        m_CurTime = m_MoveTime;
        m_Direction = flick > 0 ? 1 : -1;
        // EndAutoScroll is called by its name, so this string must change along with the method. A
        // slow release reports the selection at once instead.
        Invoke("EndAutoScroll", m_SelectCallBackTime > 0 ? m_SelectCallBackTime : m_MoveTime);
    } else {
        EndAutoScroll();
    }
    onDragEnd.Invoke();
    m_TouchData.reset();
}

// Ends a running drag, because an inactive object doesn't get OnEndDrag.
void CSGUIEllipseList::OnDisable() {
    if (!m_TouchData) return;
    onDragEnd.Invoke();
    m_TouchData.reset();
}

}  // namespace client
