// What keys, mouse and fingers do in this frame.
//
//     Input::Install(world);  Input::Listen(window);
//     if (Input::IsDown(KeyCode::Space)) Jump();
//     for (const Touch& touch : Input::touches()) ...
//
// Everything that happened since the last frame counts from the head of this one. Without a mouse the first finger
// moves the pointer and is its left button. Places are pixels from the lower left.
#pragma once

#include "engine/core/Signal.h"
#include "engine/input/InputEvent.h"
#include "engine/math/Shapes.h"

namespace engine {

class InputTrack;
class Window;
class World;

enum class TouchPhase { Began = 0, Moved = 1, Stationary = 2, Ended = 3, Canceled = 4 };
BOOST_DESCRIBE_ENUM(TouchPhase, Began, Moved, Stationary, Ended, Canceled)

struct Touch {
    int fingerId = 0;  // the lowest that was free
    TouchPhase phase = TouchPhase::Began;
    Vec2 position, delta, startPosition;
};

struct KeyEvent {
    KeyCode code;
    bool down, repeat;
    bool control, shift;     // were held then
    size_t typedBefore = 0;  // so many bytes of typedText() came before it
};

class Input {
public:
    static void Install(World& world);
    static void Listen(Window& window);
    static void Take(const SDL_Event& event, float pixelRatio = 1);
    static void Take(InputEvent event);
    static void Advance();  // to the next frame; the world calls it
    static void Reset();    // nothing is held

    static bool IsHeld(KeyCode key);  // mouse buttons are keys, too
    static bool IsDown(KeyCode key);  // went down in this frame
    static bool IsUp(KeyCode key);
    static bool anyKey();      // key, button or finger held
    static bool anyKeyDown();  // or begun in this frame
    // Keys one at a time, repeats included, before any component's frame hook.
    static Signal<void(const KeyEvent& event)> keyEvents;
    static const std::vector<KeyEvent>& keys();  // the same, of this frame

    static const Vec2& mousePosition();
    static bool hasMouse();  // it points there; false where only a finger last was
    static const Vec2& mouseDelta();
    static const Vec2& scroll();
    static bool IsMouseHeld(int button) { return IsHeld(KeyCode(int(KeyCode::Mouse0) + button)); }
    static bool IsMouseDown(int button) { return IsDown(KeyCode(int(KeyCode::Mouse0) + button)); }
    static bool IsMouseUp(int button) { return IsUp(KeyCode(int(KeyCode::Mouse0) + button)); }
    // "Mouse X", "Mouse Y", "Mouse ScrollWheel"; 0 for others.
    static float Axis(std::string_view name);

    static const std::vector<Touch>& touches();
    static bool touchSupported();  // a finger was ever seen, or the device has a screen for them

    static const std::string& typedText();
    static const std::string& composition();  // what an input method is putting together
    // Brings up the on-screen keyboard where there is one, and lets text be typed.
    static void StartTyping();
    static void StopTyping();
    // Where on the screen the caret stands: input methods offer their characters beside it.
    static void SetTypingPlace(const Rect& place);
    static bool typing();
    // Somebody writes, or did when this frame began: all keys are his, and no one else's business.
    static bool keysAreTyped();

    // Plays what was recorded, from the next frame on, in real time.
    static void Play(const InputTrack& track);
    static bool playing();
    static void Record(InputTrack* track);  // none ends it
};

}  // namespace engine
