// The state of keys, mouse and fingers in this frame.
//
//     Input::Install(world);  Input::Listen(window);
//     if (Input::IsDown(KeyCode::Space)) Jump();
//     for (const Touch& touch : Input::touches()) ...
//
// Events since the last frame take effect at the beginning of this one. Without a mouse, the first finger moves the
// pointer and acts as the left button. Positions are in pixels from the lower left.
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
    int fingerId = 0;  // the lowest number that no other finger had when this one touched the screen
    TouchPhase phase = TouchPhase::Began;
    Vec2 position, delta, startPosition;
};

struct KeyEvent {
    KeyCode code;
    bool down, repeat;
    bool control, shift;     // whether Control and Shift were held
    size_t typedBefore = 0;  // length of the part of typedText() that was typed before this key, in bytes
};

class Input {
public:
    static void Install(World& world);
    static void Listen(Window& window);
    static void Take(const SDL_Event& event, float pixelRatio = 1);
    static void Take(InputEvent event);
    // applies the events since the last frame; called by the world at the beginning of each frame
    static void Advance();
    static void Reset();  // releases all keys, mouse buttons and fingers

    static bool IsHeld(KeyCode key);  // mouse buttons count as keys
    static bool IsDown(KeyCode key);  // true only in the frame in which the key was pressed
    static bool IsUp(KeyCode key);
    static bool anyKey();      // whether any key, mouse button or finger is held
    static bool anyKeyDown();  // whether any key, mouse button or finger was pressed in this frame
    // Fired for each key event, including repeats, before the components are updated.
    static Signal<void(const KeyEvent& event)> keyEvents;
    static const std::vector<KeyEvent>& keys();  // the key events of this frame

    static const Vec2& mousePosition();
    static bool hasMouse();  // whether the mouse has been used since the last touch
    static const Vec2& mouseDelta();
    static const Vec2& scroll();
    static bool IsMouseHeld(int button) { return IsHeld(KeyCode(int(KeyCode::Mouse0) + button)); }
    static bool IsMouseDown(int button) { return IsDown(KeyCode(int(KeyCode::Mouse0) + button)); }
    static bool IsMouseUp(int button) { return IsUp(KeyCode(int(KeyCode::Mouse0) + button)); }
    // Returns the value of "Mouse X", "Mouse Y" or "Mouse ScrollWheel"; 0 for other names.
    static float Axis(std::string_view name);

    static const std::vector<Touch>& touches();

    static const std::string& typedText();
    static const std::string& composition();  // text that an input method is still composing
    // Starts text input, and shows the on-screen keyboard if there is one.
    static void StartTyping();
    static void StopTyping();
    // Sets the caret's position on the screen, next to which input methods show their suggestions.
    static void SetTypingPlace(const Rect& place);
    static bool typing();
    // True if text input is active, or was at the beginning of this frame. Keys are text then, and no commands of the
    // game.
    static bool keysAreTyped();

    // Plays recorded input in real time, starting with the next frame.
    static void Play(const InputTrack& track);
    static bool playing();
    static void Record(InputTrack* track);  // appends all input from now on to `track`; null ends the recording
};

}  // namespace engine
