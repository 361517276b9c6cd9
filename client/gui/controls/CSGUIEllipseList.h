// Cards on an ellipse. The card at the bottom is in front, large and opaque. The list is turned by drags and flicks, or
// to a given card.
//
//     list.IntializeEditor();        // creates the cards
//     list.ScrollToIndex(3);         // takes the shorter way
//     list.onScrollSelect ...        // invoked when the list has stopped
#pragma once

#include "client/Common.h"
#include "engine/core/SavedEvent.h"
#include "engine/math/Curve.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

class CSGUIEllipseList : public Component, public BeginDragHandler, public DragHandler, public EndDragHandler {
public:
    Ref<RectTransform> m_BackParentNode, m_FrontParentNode;
    Ref<SceneObject> m_Prefab;
    // Scale of the cards, over their height on the ellipse: from -1 at the bottom to 1.
    AnimationCurve m_ScaleCurve = AnimationCurve::EaseInOut(-1, 1, 1, 0.6f);
    AnimationCurve m_AlphaCurve = AnimationCurve::EaseInOut(-1, 1, 1, 0.3f);
    // Speed of the list after a flick, over the remaining share of m_MoveTime.
    AnimationCurve m_MoveCurve = AnimationCurve::Linear(0, 0, 1, 1);
    float m_MoveTime = 1;
    float m_Width = 0, m_Height = 0;  // radii of the ellipse
    int m_CreateCount = 0;
    float m_ReparentBaseLine = 0;  // height below which cards are in front
    float m_TouchSpeed = 1;
    float m_Scroll_x = 0;  // how far the list is turned; 2 is a full turn
    SavedEvent onScrollSelect, onDragBegin, onDrag, onDragEnd;

    void IntializeEditor();
    SceneObject* GetItemByIndex(int index) const;  // `index` counts from 1; throws OutOfRange
    void JumpToIndex(int index);
    void ScrollToIndex(int index);
    void StopAutoMove();
    void SetTweenEndTime(float time) { m_TweenTime = time; }
    void SetSelectCBTime(float time) { m_SelectCallBackTime = time; }  // seconds from a flick to onScrollSelect
    void CancelSelectCBTime() { m_SelectCallBackTime = -1; }
    // Returns the last event of the present drag, or null.
    std::shared_ptr<PointerEventData> GetNowTouchData() const {
        return m_TouchData ? std::make_shared<PointerEventData>(*m_TouchData) : nullptr;
    }
    void EndAutoScroll() { onScrollSelect.Invoke(); }

    void Update() override;
    void OnDisable() override;
    void OnBeginDrag(PointerEventData& event) override;
    void OnDrag(PointerEventData& event) override;
    void OnEndDrag(PointerEventData& event) override;

    BOOST_DESCRIBE_CLASS(CSGUIEllipseList, (Component),
                         (m_BackParentNode, m_FrontParentNode, m_Prefab, m_ScaleCurve, m_AlphaCurve, m_MoveCurve,
                          m_MoveTime, m_Width, m_Height, m_CreateCount, m_ReparentBaseLine, m_TouchSpeed, m_Scroll_x,
                          onScrollSelect, onDragBegin, onDrag, onDragEnd, IntializeEditor, GetItemByIndex, JumpToIndex,
                          ScrollToIndex, StopAutoMove, SetTweenEndTime, SetSelectCBTime, CancelSelectCBTime,
                          GetNowTouchData, EndAutoScroll),
                         (), ())

protected:
    struct ListItem {
        int parentID = -1;  // 0: m_BackParentNode, 1: m_FrontParentNode
        Ref<CanvasGroup> canvasGroup;
        Ref<RectTransform> rectTransform;
    };
    virtual void CreateItemListEditor();
    virtual void CleanupEditor();
    // Returns a point on the unit circle. `angle` (in radians) and `halfTurns` are the same angle.
    virtual Vec2 PlaceOnPath(float angle, float halfTurns) const { return {std::cos(angle), std::sin(angle)}; }
    virtual void UpdateListItem(int i, const Vec2& onPath);
    const std::vector<ListItem>& items() const { return m_ListItems; }

private:
    void EllipsePosition();
    // Returns whether another finger is already turning the list. The event is then ignored, or the cards would jump
    // between both fingers.
    bool IsTurnedByOther(const PointerEventData& event) const {
        return m_TouchData && m_TouchData->pointerId != event.pointerId;
    }
    float PositionOf(int index) const { return 2 - float(index - 1) * 2 / float(m_CreateCount); }

    std::vector<ListItem> m_ListItems;
    float m_CurTime = 0, m_SelectCallBackTime = -1, m_TweenTime = 0.3f;
    int m_Direction = 1;
    std::optional<PointerEventData> m_TouchData;  // last event of the present drag
    float m_Drag_x = 0, m_Draging_x = 0;
    // running scroll to a card: seconds passed (-1: not running), start and end
    float m_ScrollDur = -1, start_ = 0, end_ = 0;
};

}  // namespace client
