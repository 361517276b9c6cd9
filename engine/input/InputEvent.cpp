#include "engine/input/InputEvent.h"

#include <SDL_events.h>

namespace engine {
namespace {

constexpr std::pair<int, KeyCode> special[] = {{SDLK_KP_PERIOD, KeyCode::KeypadPeriod},
                                               {SDLK_KP_DIVIDE, KeyCode::KeypadDivide},
                                               {SDLK_KP_MULTIPLY, KeyCode::KeypadMultiply},
                                               {SDLK_KP_MINUS, KeyCode::KeypadMinus},
                                               {SDLK_KP_PLUS, KeyCode::KeypadPlus},
                                               {SDLK_KP_ENTER, KeyCode::KeypadEnter},
                                               {SDLK_KP_EQUALS, KeyCode::KeypadEquals},
                                               {SDLK_UP, KeyCode::UpArrow},
                                               {SDLK_DOWN, KeyCode::DownArrow},
                                               {SDLK_RIGHT, KeyCode::RightArrow},
                                               {SDLK_LEFT, KeyCode::LeftArrow},
                                               {SDLK_INSERT, KeyCode::Insert},
                                               {SDLK_HOME, KeyCode::Home},
                                               {SDLK_END, KeyCode::End},
                                               {SDLK_PAGEUP, KeyCode::PageUp},
                                               {SDLK_PAGEDOWN, KeyCode::PageDown},
                                               {SDLK_NUMLOCKCLEAR, KeyCode::Numlock},
                                               {SDLK_CAPSLOCK, KeyCode::CapsLock},
                                               {SDLK_SCROLLLOCK, KeyCode::ScrollLock},
                                               {SDLK_RSHIFT, KeyCode::RightShift},
                                               {SDLK_LSHIFT, KeyCode::LeftShift},
                                               {SDLK_RCTRL, KeyCode::RightControl},
                                               {SDLK_LCTRL, KeyCode::LeftControl},
                                               {SDLK_RALT, KeyCode::RightAlt},
                                               {SDLK_LALT, KeyCode::LeftAlt},
                                               {SDLK_MENU, KeyCode::Menu},
                                               {SDLK_PAUSE, KeyCode::Pause},
                                               {SDLK_CLEAR, KeyCode::Clear},
                                               {SDLK_KP_0, KeyCode::Keypad0},
                                               // The back button of phones acts as Escape.
                                               {SDLK_AC_BACK, KeyCode::Escape}};

KeyCode KeyOf(const SDL_Keysym& pressed) {
    const int key = pressed.sym, place = pressed.scancode - SDL_SCANCODE_A;
    // On non-Latin layouts, letter keys are identified by their position. The pressed key alone doesn't always reveal
    // such a layout, since some letter keys type punctuation on Hebrew ones, so the A key is checked, too.
    const bool isForeign = key > 127 || SDL_GetKeyFromScancode(SDL_SCANCODE_A) > 127;
    if (isForeign && place >= 0 && place < 26) return KeyCode(int(KeyCode::A) + place);
    if (key > 0 && key < 128) return KeyCode(key);  // all other keys: by the character that they type
    if (key >= SDLK_F1 && key <= SDLK_F12) return KeyCode(int(KeyCode::F1) + key - SDLK_F1);
    if (key >= SDLK_F13 && key <= SDLK_F15) return KeyCode(int(KeyCode::F13) + key - SDLK_F13);
    if (key >= SDLK_KP_1 && key <= SDLK_KP_9) return KeyCode(int(KeyCode::Keypad1) + key - SDLK_KP_1);
    for (const auto& [theirs, ours] : special)
        if (theirs == key) return ours;
    return KeyCode::None;
}

}  // namespace

KeyCode KeyAtPlaceOf(KeyCode letter) {
    SDL_Keysym key{};
    key.scancode = SDL_Scancode(SDL_SCANCODE_A + int(letter) - int(KeyCode::A));
    key.sym = SDL_GetKeyFromScancode(key.scancode);
    return KeyOf(key);
}

InputEvent InputEvent::From(const SDL_Event& event, int width, int height, float ratio) {
    auto pointer = [&](float x, float y) { return Vec2{x * ratio, float(height) - y * ratio}; };
    auto finger = [&](Kind kind) {
        return InputEvent{
            kind, event.tfinger.fingerId, {event.tfinger.x * float(width), (1 - event.tfinger.y) * float(height)}};
    };
    switch (event.type) {
        case SDL_KEYDOWN:
        case SDL_KEYUP: {
            const KeyCode key = KeyOf(event.key.keysym);
            if (key == KeyCode::None) return {};
            return {event.type == SDL_KEYDOWN ? KeyDown : KeyUp, int64_t(key), {}, {}, event.key.repeat != 0};
        }
        case SDL_MOUSEMOTION:
            // SDL made this event from a touch, for which it also sends a touch event
            if (event.motion.which == SDL_TOUCH_MOUSEID) return {};
            return {MouseMove, 0, pointer(float(event.motion.x), float(event.motion.y))};
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            if (event.button.which == SDL_TOUCH_MOUSEID) return {};
            const int button = event.button.button == SDL_BUTTON_LEFT     ? 0
                               : event.button.button == SDL_BUTTON_RIGHT  ? 1
                               : event.button.button == SDL_BUTTON_MIDDLE ? 2
                                                                          : event.button.button - 1;
            return {event.type == SDL_MOUSEBUTTONDOWN ? MouseDown : MouseUp, button,
                    pointer(float(event.button.x), float(event.button.y))};
        }
        case SDL_MOUSEWHEEL:
            return {Scroll, 0, {event.wheel.preciseX, event.wheel.preciseY}};
        case SDL_FINGERDOWN:
            return finger(TouchDown);
        case SDL_FINGERMOTION:
            return finger(TouchMove);
        case SDL_FINGERUP:
            return finger(TouchUp);
        case SDL_TEXTINPUT:
            return {Typed, 0, {}, event.text.text};
        case SDL_TEXTEDITING:
            return {Composing, 0, {}, event.edit.text};
        case SDL_TEXTEDITING_EXT:  // a longer composition
            return {Composing, 0, {}, event.editExt.text};
        default:
            return {};
    }
}

}  // namespace engine
