// Recognises taps, swipes and pinches.
//
//     object.AddComponent<Gestures>();                     // updates itself each frame
//     Gestures::swipe.Add({this, &Orbit::Turn});            // a weak listener; if added twice, it is called twice
//
// The left mouse button acts as a finger. Touches that begin on the user interface raise no gestures, only
// `interfaceTouchUp`, unless `sparesInterface` is switched off.
#pragma once

#include "engine/core/Claimed.h"
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/input/Input.h"

namespace engine {

enum class SwipeDirection { None, Left, Right, Up, Down, UpLeft, UpRight, DownLeft, DownRight, Other };
BOOST_DESCRIBE_ENUM(SwipeDirection, None, Left, Right, Up, Down, UpLeft, UpRight, DownLeft, DownRight, Other)

struct Gesture {
    Vec2 position;  // in pixels from the lower left; for a pinch the centre between the fingers
    int fingerCount = 1;
    int fingerId = 0;
    Vec2 deltaPosition;    // movement in pixels since the previous event of the same kind
    float deltaPinch = 0;  // in pixels; positive when the fingers move apart
    SwipeDirection swipe = SwipeDirection::None;
    Ref<SceneObject> pickedInterface;
    bool canceled = false;  // only for touchUp: the system has ended the touch, for example for a phone call
};
using GestureSignal = Signal<void(const Gesture& gesture)>;

class Gestures : public Component {
public:
    // touchDown is raised each frame while the finger is held, for the first time directly after touchStart.
    static GestureSignal touchStart, touchDown, touchUp;
    static GestureSignal simpleTap, doubleTap;
    static GestureSignal swipeStart, swipe, swipeEnd;
    static GestureSignal pinch, pinchIn, pinchOut, pinchEnd;
    static GestureSignal interfaceTouchUp;  // for touches that began on the interface

    static Claimed<bool> sparesInterface;
    static Claimed<bool> alwaysSendsSwipes;  // sends `swipe` in each frame of a swipe, even if the finger doesn't move
    static bool twistEnabled;                // without effect; callers switch it off during a pinch
    // in seconds: the longest touch that counts as a tap, and the longest pause between the taps of a double tap
    static float tapTime, doubleTapTime;

    // Return the object at a position. Installed by the user interface and by the scene.
    static std::function<SceneObject*(const Vec2& position)> pickInterface, pickScene;
    // What is under a finger: the element of the interface, or otherwise the object in the scene.
    struct Picked {
        Ref<SceneObject> interfaceElement, sceneObject;
    };
    // Returns what is under a finger, or std::nullopt if there is no such finger. Fingers are numbered from 0, in the
    // order in which they touched the screen.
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
    std::optional<Gesture> lastTap_;  // the last tap, while a second one can still make it a double tap
    double lastTapTime_ = 0;
    static inline Gestures* current_ = nullptr;
};

}  // namespace engine
