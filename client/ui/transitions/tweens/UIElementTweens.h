// The properties of an element that transitions change, as vectors that can be read, set and tweened:
//
//     UIElementTweens element(sceneObject());
//     element.Set(eTweenType::eMove, {0, -800, 0});
//     Tween flight = element.To(eTweenType::eMove, home, 0.5f);
//
// Fades use x. Without a graphic or canvas group, a fade has no effect.
#pragma once

#include "client/Common.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"

namespace client {

// Flags, so that an int can hold several.
enum class eTweenType { eNone = 0, eFade = 1, eScale = 2, eFadeGroup = 4, eMove = 8, eSize = 16, eRotate = 32 };
BOOST_DESCRIBE_ENUM(eTweenType, eNone, eFade, eScale, eFadeGroup, eMove, eSize, eRotate)

class UIElementTweens {
public:
    UIElementTweens() = default;
    explicit UIElementTweens(SceneObject& object);
    void NeedGroup();  // adds the canvas group that eFadeGroup needs

    Vec3 Get(eTweenType kind) const;
    // Returns the value at rest: 1 for the scale and the group's alpha, otherwise the present value.
    Vec3 Home(eTweenType kind) const;
    // Returns how the value at rest changes if the element's place moves by `by` and its size grows by `grown`.
    static Vec3 MovedHome(eTweenType kind, const Vec2& by, const Vec2& grown);
    // Changes the end value of a running tween.
    static void Redirect(Tween& homeward, const Vec3& home) { homeward.ChangeEndValue({home.x, home.y, home.z}); }
    void Set(eTweenType kind, const Vec3& value) const;
    // Starts a tween to `value`. Returns an empty tween if the element lacks the component that `kind` needs.
    Tween To(eTweenType kind, const Vec3& value, float seconds) const;

private:
    Ref<RectTransform> rect_;
    Ref<Graphic> graphic_;
    Ref<CanvasGroup> group_;
};

}  // namespace client
