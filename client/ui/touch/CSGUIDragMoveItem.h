// Elements that can be dragged:
//
//     widget:SetChildDragClick(4, function() ... end, true)           -- CSGUIDragListeners: called for clicks, but not
//                                                                     -- for the release at the end of a drag
//     item:SetListTargetRectTrans(slots)                              -- CSGUIDragMoveItem: a picture under the finger;
//     item.OnOverlapsAction = function(slot) ... end                  -- reports the first slot that it is dropped on,
//                                                                     -- counted from 0
#pragma once

#include "client/ui/touch/PointerEvents.h"
#include "engine/core/Delegate.h"
#include "engine/ui/RectTransform.h"

namespace client {

class CSGUIDragListeners : public Component,
                           public BeginDragHandler,
                           public DragHandler,
                           public EndDragHandler,
                           public PointerClickHandler {
public:
    Delegate<void(const PointerEventData& event)> OnBeginDragAction, OnDragAction, OnEndDragAction;
    Signal<void(const PointerEventData& event)> OnPointClickAction;
    OnEventHandler OnClick;
    bool IsDragged = false;

    void OnBeginDrag(PointerEventData& event) override;
    void OnDrag(PointerEventData& event) override { OnDragAction(event); }
    void OnEndDrag(PointerEventData& event) override;
    void OnPointerClick(PointerEventData& event) override;
    void OnDisable() override { IsDragged = false; }  // an inactive object doesn't get OnEndDrag

    BOOST_DESCRIBE_CLASS(CSGUIDragListeners, (Component),
                         (OnBeginDragAction, OnDragAction, OnEndDragAction, OnClick, IsDragged), (), ())
};

class CSGUIDragMoveItem : public Component,
                          public BeginDragHandler,
                          public DragHandler,
                          public EndDragHandler,
                          public PointerClickHandler {
public:
    // follows the finger during a drag; at all other times, also in the template, its scale is 0
    Ref<RectTransform> m_MoveItem;
    std::vector<Ref<RectTransform>> m_LstTargetRtsf;
    Delegate<void()> OnBeginDragAction, OnDragAction, OnEndDragAction, OnClickAction;
    Delegate<void(int target)> OnOverlapsAction;
    OnEventHandler OnClick;

    void SetListTargetRectTrans(const std::vector<RectTransform*>& lst) { m_LstTargetRtsf = {lst.begin(), lst.end()}; }
    // returns the element's rectangle on the screen; `cam` is null for an overlay canvas
    static Rect RectToScreenPos(const RectTransform& rt, const Camera* cam);

    void OnBeginDrag(PointerEventData& event) override;
    void OnDrag(PointerEventData& event) override;
    void OnEndDrag(PointerEventData& event) override;
    void OnPointerClick(PointerEventData& event) override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(CSGUIDragMoveItem, (Component),
                         (m_MoveItem, m_LstTargetRtsf, OnBeginDragAction, OnDragAction, OnEndDragAction, OnClickAction,
                          OnOverlapsAction, OnClick, SetListTargetRectTrans),
                         (), ())

private:
    int FindTarget() const;  // returns the index of the target under the item, or -1 if there is none
    void LetGo();
    bool m_LockClick = false;
    int finger_ = 0;  // the dragging finger; others are ignored
    // where this drag has moved m_MoveItem; stored, because several items may share and move that object
    Vec3 place_;
};

}  // namespace client
