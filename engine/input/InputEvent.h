// One thing that a hand did. Places are pixels from the lower left of the screen.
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
    int64_t id = 0;       // key code, button from 0, finger
    Vec2 position;        // of pointer or finger; how far the wheel turned
    std::string text{};   // typed or being put together
    bool repeat = false;  // the key is held down

    // From the window's. `pixelRatio`: see Window.
    static InputEvent From(const SDL_Event& event, int screenWidth, int screenHeight, float pixelRatio);
};

}  // namespace engine
