// A single input event. Positions are in pixels from the lower left of the screen.
#pragma once

#include "engine/input/KeyCode.h"
#include "engine/math/Vec.h"

union SDL_Event;

namespace engine {

struct InputEvent {
    enum Kind : uint8_t {
        KeyDown,
        KeyUp,
        MouseMove,
        MouseDown,
        MouseUp,
        Scroll,
        TouchDown,
        TouchMove,
        TouchUp,
        TouchCancel,
        Typed,
        Composing,
        None
    };
    Kind kind = None;
    int64_t id = 0;       // key code, mouse button (0 is the left one) or finger
    Vec2 position;        // of the pointer or finger; for the wheel, how far it turned
    std::string text{};   // the text that was typed or is being composed
    bool repeat = false;  // whether the system sent this only because the key is still held

    // Converts a system event. For `pixelRatio`, see Window.
    static InputEvent From(const SDL_Event& event, int screenWidth, int screenHeight, float pixelRatio);
};

// Returns the key that lies where this letter lies on a US keyboard.
KeyCode KeyAtPlaceOf(KeyCode letter);

}  // namespace engine
