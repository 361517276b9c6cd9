// A place on the interface: a rectangle that hangs on its parent's.
//
//     RectTransform& bar = object.AddComponent<RectTransform>();
//     bar.SetAnchors({0, 1}, {1, 1});      // along the parent's upper edge
//     bar.SetPivot({0.5f, 1});
//     bar.SetSizeDelta({-20, 32});         // 20 narrower than the parent, 32 high
//     bar.rect().width;                    // right at once
//
// Size = parent's size x (anchorMax - anchorMin) + sizeDelta. The anchored position leads from the anchors to the
// pivot; `localPosition` says the same as seen from the parent's pivot, and writing one changes the other.
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/math/Shapes.h"

namespace engine {

class Canvas;
class CanvasGroup;
class Graphic;
class LayoutController;
class RectMask;

// A component that wants to know what happens to the rectangle of its object. Add it when it is switched on.
class RectListener {
public:
    virtual void RectChanged() {}       // its size or pivot
    virtual void ChildListChanged() {}  // children came, went, changed places, or were switched on or off

protected:
    ~RectListener() = default;
};

class RectTransform final : public Transform {
public:
    // The rectangle of an object of the interface, which gets one when it has none.
    static RectTransform& Of(SceneObject& object);
    static RectTransform* From(Transform* transform) {
        return transform && typeid(*transform) == typeid(RectTransform) ? static_cast<RectTransform*>(transform)
                                                                        : nullptr;
    }
    // None under anything that is no rectangle.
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
    // The anchored position stays, so the picture moves.
    void SetPivot(const Vec2& pivot);
    void SetAnchoredPosition(const Vec2& position);
    void SetAnchoredPosition3D(const Vec3& position);
    // In its parent's plane, as seen from its pivot, and as many times as large. For who moves many.
    void SetLocal2D(Vec2 position, float scale);
    void SetSizeDelta(const Vec2& sizeDelta);

    // Where the edges lie, as seen from the anchors'. Setting the left and lower ones keeps the others, and the
    // reverse.
    Vec2 offsetMin() const { return anchoredPosition_ - sizeDelta_ * pivot_; }
    Vec2 offsetMax() const { return anchoredPosition_ + sizeDelta_ * (Vec2::one - pivot_); }
    void SetOffsetMin(const Vec2& offset);
    void SetOffsetMax(const Vec2& offset);

    // As seen from the pivot.
    Rect rect() const { return {-pivot_.x * size_.x, -pivot_.y * size_.y, size_.x, size_.y}; }
    const Vec2& size() const { return size_; }
    // On one axis (0 or 1), whatever the anchors are.
    void SetSize(int axis, float size);
    // All of the parent, with these borders.
    void Fill(float left = 0, float bottom = 0, float right = 0, float top = 0);
    // Just where a sibling is.
    void LieOn(const RectTransform& other);
    // Lower left, upper left, upper right, lower right.
    std::array<Vec3, 4> localCorners() const;
    std::array<Vec3, 4> worldCorners() const;

    void AddListener(RectListener* listener) { listeners_.push_back(listener); }
    void RemoveListener(RectListener* listener);
    // Which of its object's components take part in the picture. They enter themselves while they are on.
    struct Roles {
        Canvas* canvas = nullptr;
        Graphic* graphic = nullptr;
        CanvasGroup* group = nullptr;
        RectMask* mask = nullptr;
        LayoutController* arranger = nullptr;  // of its children
        LayoutController* fitter = nullptr;    // of itself
    } roles;
    // Who goes leaves his part to the next of his kind on the object, if one is on.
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
    Vec2 Reference() const;  // the anchors' own pivot point, in the parent's space
    void Settle();           // brings size and place in line with the parent
    void SettleSize();
    void TellSizeChanged();

    Vec2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f}, anchoredPosition_, sizeDelta_{100, 100};
    Vec2 size_{100, 100};
    std::vector<RectListener*> listeners_;
};

}  // namespace engine
