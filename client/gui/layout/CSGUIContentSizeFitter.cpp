/*
 * Lets the base class size this rectangle on one axis, then passes that length, clamped and
 * padded, to a second rectangle.
 */
#include "client/gui/layout/CSGUIContentSizeFitter.h"

namespace client {

void CSGUIContentSizeFitter::Arrange(int axis) {
    ContentSizeFitter::Arrange(axis);
    RectTransform& own = RectTransform::Of(sceneObject());
    const auto on = [axis](const Vec2& size) { return axis == 0 ? size.x : size.y; };
    const auto with = [axis](const Vec2& size, float value) {
        return axis == 0 ? Vec2{value, size.y} : Vec2{size.x, value};
    };
    float length = on(own.sizeDelta());
    if (ceilToInt && std::ceil(length) != length) own.SetSizeDelta(with(own.sizeDelta(), length = std::ceil(length)));
    if (!target || on(maxSize) <= 0) return;
    // The padding comes after the clamp: length 300 with limits 100 and 200 and an expandSize of
    // 20 gives 220.
    const float fitted = std::min(std::max(length, on(minSize)), on(maxSize)) + on(expandSize);
    target->SetSizeDelta(with(target->sizeDelta(), fitted));
}

}  // namespace client
