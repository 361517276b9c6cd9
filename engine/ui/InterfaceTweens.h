// Tweens for UI objects. See engine/tween/Tween.h for their settings and control.
//
//     InterfaceTweens::Fade(group, 0, 0.5f).OnComplete([] { ... });
#pragma once

#include "engine/math/Color.h"
#include "engine/tween/Tween.h"

namespace engine {

class CanvasGroup;
class Graphic;
class RectTransform;
class Slider;
class Transform;

class InterfaceTweens {
public:
    static Tween Fade(CanvasGroup& group, float alpha, float seconds);
    static Tween Fade(Graphic& graphic, float alpha, float seconds);
    static Tween Colorize(Graphic& graphic, const Color& color, float seconds);
    // With `snapping`, values are rounded to whole numbers.
    static Tween MoveAnchored(RectTransform& rect, const Vec2& position, float seconds, bool snapping = false);
    static Tween MoveAnchoredAxis(RectTransform& rect, int axis, float value, float seconds, bool snapping = false);
    static Tween Resize(RectTransform& rect, const Vec2& sizeDelta, float seconds, bool snapping = false);
    // Changes the scale of an object, but not while the object is hidden by a scale of 0.
    static Tween ScaleShown(Transform& thing, const Vec3& size, float seconds);
    static Tween Slide(Slider& slider, float value, float seconds, bool snapping = false);
};

}  // namespace engine
