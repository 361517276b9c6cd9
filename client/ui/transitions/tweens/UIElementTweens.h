// What a transition can change of one element, as numbers that can be read, set and tweened:
//
//     UIElementTweens element(sceneObject());
//     element.Set(eTweenType::eMove, {0, -800, 0});
//     Tween flight = element.To(eTweenType::eMove, home, 0.5f);
//
// Fades use x. A fade without a graphic or group changes nothing.
#pragma once

#include "client/Common.h"
#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"

namespace client {

// Bits, so that a number can hold several.
enum class eTweenType { eNone = 0, eFade = 1, eScale = 2, eFadeGroup = 4, eMove = 8, eSize = 16, eRotate = 32 };
BOOST_DESCRIBE_ENUM(eTweenType, eNone, eFade, eScale, eFadeGroup, eMove, eSize, eRotate)

class UIElementTweens {
public:
    UIElementTweens() = default;
    explicit UIElementTweens(SceneObject& object);
    void NeedGroup();  // for eFadeGroup

    Vec3 Get(eTweenType kind) const;
    // At rest: scales and groups are whole, all else is as its template has it.
    Vec3 Home(eTweenType kind) const;
    // What that changes by when the element belongs elsewhere, or is larger.
    static Vec3 MovedHome(eTweenType kind, const Vec2& by, const Vec2& grown);
    // It comes home wherever that is by now.
    static void Redirect(Tween& homeward, const Vec3& home) { homeward.ChangeEndValue({home.x, home.y, home.z}); }
    void Set(eTweenType kind, const Vec3& value) const;
    // None for what it lacks.
    Tween To(eTweenType kind, const Vec3& value, float seconds) const;

private:
    Ref<RectTransform> rect_;
    Ref<Graphic> graphic_;
    Ref<CanvasGroup> group_;
};

}  // namespace client
