// The position and size of a UI object: a rectangle that is anchored to its parent's rectangle.
//
//     RectTransform& bar = object.AddComponent<RectTransform>();
//     bar.SetAnchors({0, 1}, {1, 1});      // along the parent's upper edge
//     bar.SetPivot({0.5f, 1});
//     bar.SetSizeDelta({-20, 32});         // 20 narrower than the parent, 32 high
//     bar.rect().width;                    // always up to date
//
// Size = parent's size x (anchorMax - anchorMin) + sizeDelta. The anchored position goes from the anchors to the pivot.
// `localPosition` is the same place relative to the parent's pivot; setting one of them changes the other.
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/math/Shapes.h"

namespace engine {

class Canvas;
class CanvasGroup;
class Graphic;
class LayoutController;
class RectMask;

// A component that is notified of changes to the rectangle of its object. It must call AddListener in its OnEnable.
class RectListener {
public:
    virtual void RectChanged() {}       // the size or pivot has changed
    virtual void ChildListChanged() {}  // children were added, removed, reordered, or switched on or off

protected:
    ~RectListener() = default;
};

class RectTransform final : public Transform {
public:
    // Returns the object's RectTransform. Adds one if the object has none.
    static RectTransform& Of(SceneObject& object);
    static RectTransform* From(Transform* transform) {
        return transform && typeid(*transform) == typeid(RectTransform) ? static_cast<RectTransform*>(transform)
                                                                        : nullptr;
    }
    // Returns the parent's rectangle, or null if the parent has none.
    RectTransform* parentRect() const { return From(parent()); }

    const Vec2& anchorMin() const { return anchorMin_; }
    const Vec2& anchorMax() const { return anchorMax_; }
    const Vec2& pivot() const { return pivot_; }
    const Vec2& anchoredPosition() const { return anchoredPosition_; }
    const Vec2& sizeDelta() const { return sizeDelta_; }
    Vec3 anchoredPosition3D() const { return {anchoredPosition_.x, anchoredPosition_.y, localPosition_.z}; }
    void SetAnchorMin(const Vec2& min) { SetAnchors(min, anchorMax_); }
    void SetAnchorMax(const Vec2& max) { SetAnchors(anchorMin_, max); }
    void SetAnchors(const Vec2& min, const Vec2& max);
    // Sets the pivot. The anchored position stays the same, so the rectangle moves.
    void SetPivot(const Vec2& pivot);
    void SetAnchoredPosition(const Vec2& position);
    void SetAnchoredPosition3D(const Vec3& position);
    // Sets the position relative to the parent's pivot, in the parent's plane, and the scale. A faster way for code
    // that moves many objects.
    void SetLocal2D(Vec2 position, float scale);
    void SetSizeDelta(const Vec2& sizeDelta);

    // The positions of the lower left and the upper right corner, relative to their anchors. Setting one corner keeps
    // the other in place.
    Vec2 offsetMin() const { return anchoredPosition_ - sizeDelta_ * pivot_; }
    Vec2 offsetMax() const { return anchoredPosition_ + sizeDelta_ * (Vec2::one - pivot_); }
    void SetOffsetMin(const Vec2& offset);
    void SetOffsetMax(const Vec2& offset);

    // Returns the rectangle, relative to the pivot.
    Rect rect() const { return {-pivot_.x * size_.x, -pivot_.y * size_.y, size_.x, size_.y}; }
    const Vec2& size() const { return size_; }
    // Sets the size on one axis (0 or 1), whatever the anchors are.
    void SetSize(int axis, float size);
    // Covers the whole parent, except for these borders.
    void Fill(float left = 0, float bottom = 0, float right = 0, float top = 0);
    // Copies position and size from a sibling.
    void LieOn(const RectTransform& other);
    // Return the corners in the order lower left, upper left, upper right, lower right.
    std::array<Vec3, 4> localCorners() const;
    std::array<Vec3, 4> worldCorners() const;

    void AddListener(RectListener* listener) { listeners_.push_back(listener); }
    void RemoveListener(RectListener* listener);
    // The components of the object that matter for drawing and layout. They register themselves while they are enabled.
    struct Roles {
        Canvas* canvas = nullptr;
        Graphic* graphic = nullptr;
        CanvasGroup* group = nullptr;
        RectMask* mask = nullptr;
        LayoutController* arranger = nullptr;  // arranges the children
        LayoutController* fitter = nullptr;    // resizes this rectangle
    } roles;
    // Called when a component is disabled: removes it from its role. Another enabled component of the same type on this
    // object takes the role over.
    template <class Kind, class Role>
    static void Leave(Role*& role, Kind& gone) {
        if (role != &gone) return;
        role = nullptr;
        for (const std::unique_ptr<Component>& other : gone.sceneObject().components())
            if (other.get() != &gone && other->activeAndEnabled())
                if (auto* next = dynamic_cast<Kind*>(other.get())) role = next;
    }

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(RectTransform, (Transform), (), (),
                         (anchorMin_, anchorMax_, pivot_, anchoredPosition_, sizeDelta_))

protected:
    void LocalPlacementWritten() override;
    void ParentChanged() override;
    void ChildrenChanged() override;

private:
    // The point between the anchors from which the anchored position starts, in the parent's space.
    Vec2 Reference() const;
    void Settle();  // updates size and position after a change of the parent
    void SettleSize();
    void TellSizeChanged();

    Vec2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f}, anchoredPosition_, sizeDelta_{100, 100};
    Vec2 size_{100, 100};
    std::vector<RectListener*> listeners_;
};

}  // namespace engine
