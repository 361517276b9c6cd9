// What fingers mean: taps, swipes, pinches.
//
//     object.AddComponent<Gestures>();                     // works from its own frame hook
//     Gestures::swipe.Add({this, &Orbit::Turn});            // weak; added twice it is called twice
//
// On a desktop the left mouse button is one finger. A touch that begins on the interface gives no gestures, only
// `interfaceTouchUp`, until `sparesInterface` is switched off.
#pragma once

#include "engine/core/Claimed.h"
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/input/Input.h"

namespace engine {

enum class SwipeDirection { None, Left, Right, Up, Down, UpLeft, UpRight, DownLeft, DownRight, Other };
BOOST_DESCRIBE_ENUM(SwipeDirection, None, Left, Right, Up, Down, UpLeft, UpRight, DownLeft, DownRight, Other)

struct Gesture {
    Vec2 position;  // pixels from the lower left; between the fingers of a pinch
    int fingerCount = 1;
    int fingerId = 0;
    Vec2 deltaPosition;    // since the last event of its kind
    float deltaPinch = 0;  // grows when fingers part, in pixels
    SwipeDirection swipe = SwipeDirection::None;
    Ref<SceneObject> pickedInterface;
};
using GestureSignal = Signal<void(const Gesture& gesture)>;

class Gestures : public Component {
public:
    // Down comes every frame while the finger is held, the first right after the start.
    static GestureSignal touchStart, touchDown, touchUp;
    static GestureSignal simpleTap, doubleTap;
    static GestureSignal swipeStart, swipe, swipeEnd;
    static GestureSignal pinch, pinchIn, pinchOut, pinchEnd;
    static GestureSignal interfaceTouchUp;  // where it had begun there, too

    static Claimed<bool> sparesInterface;
    static Claimed<bool> alwaysSendsSwipes;  // also without movement
    static bool twistEnabled;                // kept for those who switch it while they pinch
    static float tapTime, doubleTapTime;     // seconds

    // Who lies there; the interface and the scene each install theirs.
    static std::function<SceneObject*(const Vec2& position)> pickInterface, pickScene;
    // Under finger i, by order of touching: the element of the interface, or else the thing in the scene. None without.
    struct Picked {
        Ref<SceneObject> interfaceElement, sceneObject;
    };
    static std::optional<Picked> UnderFinger(int index);

    void Update() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(Gestures, (Component), (), (), ())

private:
    struct Finger {
        int id;
        Vec2 start, position, delta;
        double since = 0;
        Ref<SceneObject> pickedInterface;
        bool spared = false, swiping = false, moved = false, held = true;
    };
    Gesture Of(const Finger& finger) const;
    std::vector<Touch> FingersNow() const;
    void Begin(const Touch& touch);
    void Hold(Finger& finger, const Touch& touch);
    void End(const Finger& finger, bool canceled);
    void Tap(const Finger& finger);
    void EndSwipe(Finger& finger);
    void Pinch();

    std::vector<Finger> fingers_;
    float pinchDistance_ = -1;
    std::optional<Gesture> lastTap_;  // which a second one may follow
    double lastTapTime_ = 0;
    static inline Gestures* current_ = nullptr;
};

}  // namespace engine
