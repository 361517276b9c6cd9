// Shows a part of some larger content, which can be scrolled by dragging.
//
//     scroll.content = &list.rectTransform();     // moves inside the viewport, whose RectMask hides the rest
//     scroll.SetVerticalNormalizedPosition(1);    // to the top
//
// Other components can pass on their drags: OnBeginDrag, OnDrag and OnEndDrag may be called by anyone.
#pragma once

#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/controls/Scrollbar.h"

namespace engine {

enum class MovementType { Unrestricted = 0, Elastic = 1, Clamped = 2 };
BOOST_DESCRIBE_ENUM(MovementType, Unrestricted, Elastic, Clamped)

class ScrollRect : public Component,
                   public InitializeDragHandler,
                   public BeginDragHandler,
                   public DragHandler,
                   public EndDragHandler,
                   public ScrollHandler {
public:
    Ref<RectTransform> content, viewport;  // null viewport: the object's own rectangle
    Ref<Scrollbar> horizontalScrollbar, verticalScrollbar;
    bool horizontal = true, vertical = true, inertia = true;
    MovementType movementType = MovementType::Elastic;
    float elasticity = 0.1f;            // seconds to return from beyond an end
    float decelerationRate = 0.135f;    // share of the speed that is left after a second
    float scrollSensitivity = 20;       // units for a step of the mouse wheel
    ControlEvent<Vec2> onValueChanged;  // fired with the normalised position, whatever has changed it

    const Vec2& velocity() const { return velocity_; }
    void SetVelocity(const Vec2& velocity) { velocity_ = velocity; }
    // Ends the content's own movement. To be called by code that sets the content's position; a finger that is dragging
    // the content then continues from there.
    void StopMovement() {
        velocity_ = {};
        hasGrip_ = false;
    }
    bool dragging() const { return !fingers_.empty(); }

    // 0 is left or bottom, 1 is right or top.
    Vec2 normalizedPosition() const { return {Normalized(0), Normalized(1)}; }
    void SetNormalizedPosition(const Vec2& position);
    void SetHorizontalNormalizedPosition(float share) { SetNormalized(0, share); }
    void SetVerticalNormalizedPosition(float share) { SetNormalized(1, share); }
    float Normalized(int axis) const;
    void SetNormalized(int axis, float share);

    RectTransform& view() const { return viewport ? *viewport : RectTransform::Of(sceneObject()); }
    // The content's rectangle in the space of the view.
    Rect contentBounds() const;

    void OnInitializeDrag(PointerEventData& event) override;
    void OnBeginDrag(PointerEventData& event) override;
    void OnDrag(PointerEventData& event) override;
    void OnEndDrag(PointerEventData& event) override;
    void OnScroll(PointerEventData& event) override;
    void LateUpdate() override;
    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(ScrollRect, (Component),
                         (content, viewport, horizontalScrollbar, verticalScrollbar, horizontal, vertical, inertia,
                          movementType, elasticity, decelerationRate, scrollSensitivity, onValueChanged,
                          SetHorizontalNormalizedPosition, SetVerticalNormalizedPosition, StopMovement),
                         (), ())

private:
    // returns how far the content would have to move back to its limits after moving by `moved`
    Vec2 Excess(const Vec2& moved) const;
    void MoveContent(Vec2 position);
    void Grip(const Vec2& at);
    void Glide(float seconds);
    void Report();
    void ShowInBars();
    void HearBars(Scrollbar* horizontal, Scrollbar* vertical);
    void HorizontalBarMoved(float value) { BarMoved(0, value); }
    void VerticalBarMoved(float value) { BarMoved(1, value); }
    void BarMoved(int axis, float value) {
        if (!reporting_) SetNormalized(axis, value);
    }

    Ref<Scrollbar> heardHorizontal_, heardVertical_;
    Vec2 velocity_, dragStart_, contentStart_, before_;
    Vec2 reportedPosition_{-1, -1};
    std::vector<int> fingers_;  // the fingers that are dragging; only the last one moves the content
    bool hasGrip_ = false;      // whether `dragStart_` and `contentStart_` are valid
    bool reporting_ = false;
};

}  // namespace engine
