/*
 * Divides the length of a parent among its active children, one after another along one axis. Init
 * collects the children if wanted, and LateUpdate repeats the division when the parent's size has
 * changed. After a change of a Range or of a child's active state alone, Resize must be called
 * directly.
 */
#include "client/gui/layout/SelfAdaptionLayout.h"

#include "engine/core/SceneObject.h"

namespace client {

void SelfAdaptionLayoutParent::Init() {
    if (AutoCollection) {
        const auto found = sceneObject().GetComponentsInChildren<SelfAdaptionLayoutChild>();
        Children = {found.begin(), found.end()};
    }
    Resize();
}

void SelfAdaptionLayoutParent::Resize() {
    constexpr float percent = 100;
    const int axis = ModeEnum == Horizontal ? 0 : 1;
    const auto takesPart = [](const Ref<SelfAdaptionLayoutChild>& child) {
        return child && child->sceneObject().activeInHierarchy();
    };
    lastSize_ = RectTransform::Of(sceneObject()).size();
    float sum = 0, at = 0;
    for (const auto& child : Children)
        if (takesPart(child)) sum += child->Range;
    // At length 400, ranges 30 and 50 give 120 and 200 and leave 80 free; two ranges of 100 give
    // 200 each.
    const float unit = (axis == 0 ? lastSize_.x : lastSize_.y) / std::max(sum, percent);
    for (const auto& child : Children) {
        if (!takesPart(child)) continue;
        RectTransform& place = RectTransform::Of(child->sceneObject());
        const Vec2 before = place.anchoredPosition();
        place.SetSize(axis, unit * child->Range);
        place.SetAnchoredPosition(axis == 0 ? Vec2{at, before.y} : Vec2{before.x, at});
        at += unit * child->Range;
    }
}

void SelfAdaptionLayoutParent::LateUpdate() {
    if (lastSize_ != RectTransform::Of(sceneObject()).size()) Resize();
}

}  // namespace client
