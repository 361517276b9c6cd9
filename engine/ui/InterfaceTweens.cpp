/*
 * Builds tweens from a function that reads the present value, one that writes a step, and a
 * target, all packed into a Vec4 whose spare components are ignored. The functions run after the
 * call here has returned, so they refer to the animated object itself and copy plain settings such
 * as `snapping`.
 */
#include "engine/ui/InterfaceTweens.h"

#include "engine/core/TransformClaim.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/controls/Slider.h"

namespace engine {

// Halves round away from zero: 2.5 becomes 3 and -2.5 becomes -3.
static float Snap(float value, bool snapping) {
    return snapping ? std::round(value) : value;
}

Tween InterfaceTweens::Fade(CanvasGroup& group, float alpha, float seconds) {
    return Tweens::To([&] { return Vec4{group.alpha()}; }, [&](const Vec4& v) { group.SetAlpha(v.x); }, Vec4{alpha},
                      seconds, &group);
}

Tween InterfaceTweens::Fade(Graphic& graphic, float alpha, float seconds) {
    return Tweens::To([&] { return Vec4{graphic.color().a}; },
                      [&](const Vec4& v) { graphic.SetColor(graphic.color().withAlpha(v.x)); }, Vec4{alpha}, seconds,
                      &graphic);
}

Tween InterfaceTweens::Colorize(Graphic& graphic, const Color& color, float seconds) {
    // Writes all four components, so it also overrides an alpha set by something else in the
    // meantime.
    return Tweens::To([&] { return graphic.color().vec4(); },
                      [&](const Vec4& v) { graphic.SetColor({v.x, v.y, v.z, v.w}); }, color.vec4(), seconds, &graphic);
}

Tween InterfaceTweens::MoveAnchored(RectTransform& rect, const Vec2& position, float seconds, bool snapping) {
    return Tweens::To(
        [&] { return Vec4{rect.anchoredPosition().x, rect.anchoredPosition().y}; },
        [&rect, snapping](const Vec4& v) { rect.SetAnchoredPosition({Snap(v.x, snapping), Snap(v.y, snapping)}); },
        {position.x, position.y}, seconds, &rect);
}

Tween InterfaceTweens::MoveAnchoredAxis(RectTransform& rect, int axis, float value, float seconds, bool snapping) {
    // Axis 0 is x and any other number is y. The reference lets the same function serve for
    // reading and for writing.
    auto number = [axis](Vec2& position) -> float& { return axis == 0 ? position.x : position.y; };
    return Tweens::To(
        [&rect, number] {
            Vec2 now = rect.anchoredPosition();
            return Vec4{number(now)};
        },
        [&rect, number, snapping](const Vec4& v) {
            // Reads the position again at each step, so that the other axis keeps what another
            // tween or the layout gave it.
            Vec2 now = rect.anchoredPosition();
            number(now) = Snap(v.x, snapping);
            rect.SetAnchoredPosition(now);
        },
        Vec4{value}, seconds, &rect);
}

Tween InterfaceTweens::Resize(RectTransform& rect, const Vec2& sizeDelta, float seconds, bool snapping) {
    return Tweens::To(
        [&] { return Vec4{rect.sizeDelta().x, rect.sizeDelta().y}; },
        [&rect, snapping](const Vec4& v) { rect.SetSizeDelta({Snap(v.x, snapping), Snap(v.y, snapping)}); },
        {sizeDelta.x, sizeDelta.y}, seconds, &rect);
}

Tween InterfaceTweens::ScaleShown(Transform& thing, const Vec3& size, float seconds) {
    return Tweens::To(
        [at = Ref(&thing)] {
            const Vec3 now = ScaleClaim::Own(*at);
            return Vec4{now.x, now.y, now.z, 0};
        },
        [at = Ref(&thing)](const Vec4& v) {
            // At a scale of exactly zero the step is skipped while the tween goes on, so an object
            // that gets a scale again joins in at the tween's present value.
            if (ScaleClaim::Own(*at) != Vec3::zero) at->SetLocalScale(v.xyz());
        },
        {size.x, size.y, size.z, 0}, seconds, &thing);
}

Tween InterfaceTweens::Slide(Slider& slider, float value, float seconds, bool snapping) {
    return Tweens::To([&] { return Vec4{slider.value()}; },
                      [&slider, snapping](const Vec4& v) { slider.SetValue(Snap(v.x, snapping)); }, Vec4{value},
                      seconds, &slider);
}

}  // namespace engine
