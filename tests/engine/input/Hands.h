// Simulates touches, a mouse and a keyboard in tests, by the same events that a window sends.
//
//     Hands hands;
//     hands.Touch(0, {100, 50});  world.Frame();        // pixels from the lower left
//     hands.Move(0, {150, 50});   world.Frame();
//     hands.Lift(0);              world.Frame();
#pragma once

#include <SDL_events.h>

#include "engine/device/Device.h"
#include "engine/input/Input.h"

namespace engine {

// Remembers where each finger and the mouse are, because a lift or a button event carries a
// position too. Events go to Input at once, but tests see their effect only after the next world
// frame.
class Hands {
public:
    // The assignment stores the place and passes it on in one step; Lift() later reuses the stored
    // place.
    void Touch(int finger, const Vec2& at) { Finger(SDL_FINGERDOWN, finger, places_[finger] = at); }
    void Move(int finger, const Vec2& to) { Finger(SDL_FINGERMOTION, finger, places_[finger] = to); }
    void Lift(int finger) { Finger(SDL_FINGERUP, finger, places_[finger]); }

    void PointTo(const Vec2& at) {
        mouse_ = at;
        SDL_Event event{};
        event.type = SDL_MOUSEMOTION;
        event.motion.x = int(at.x);
        // SDL counts y from the top: at a height of 720, y = 50 becomes 670.
        event.motion.y = int(Height() - at.y);
        Input::Take(event);
    }
    void Press(int button = SDL_BUTTON_LEFT) { Mouse(SDL_MOUSEBUTTONDOWN, button); }
    void Release(int button = SDL_BUTTON_LEFT) { Mouse(SDL_MOUSEBUTTONUP, button); }
    void Wheel(float steps) {
        SDL_Event event{};
        event.type = SDL_MOUSEWHEEL;
        event.wheel.preciseY = steps;
        Input::Take(event);
    }

    void Key(int key, bool down, SDL_Scancode place = SDL_SCANCODE_UNKNOWN) {
        SDL_Event event{};
        event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
        event.key.keysym.sym = key;
        event.key.keysym.scancode = place;
        Input::Take(event);
    }
    void Strike(int key) {
        Key(key, true);
        Key(key, false);
    }
    void Type(const char* text) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        // The event is zeroed and the last byte is never written, so the text stays terminated; a
        // longer text is cut.
        std::strncpy(event.text.text, text, sizeof event.text.text - 1);
        Input::Take(event);
    }

    void Compose(const char* text) {
        SDL_Event event{};
        event.type = SDL_TEXTEDITING;
        std::strncpy(event.edit.text, text, sizeof event.edit.text - 1);
        Input::Take(event);
    }

private:
    // Without a device a window of 1280 x 720 is assumed.
    static float Width() { return Device::current() ? float(Device::current()->width()) : 1280; }
    static float Height() { return Device::current() ? float(Device::current()->height()) : 720; }
    static void Finger(uint32_t type, int finger, const Vec2& at) {
        SDL_Event event{};
        event.type = type;
        // The ids sent start at 100 while tests expect fingers 0 and 1, so Input has to number the
        // fingers itself.
        event.tfinger.fingerId = 100 + finger;
        // SDL gives finger positions as fractions of the window: (320, 180) in 1280 x 720 is sent
        // as (0.25, 0.75).
        event.tfinger.x = at.x / Width();
        event.tfinger.y = 1 - at.y / Height();
        Input::Take(event);
    }
    void Mouse(uint32_t type, int button) {
        SDL_Event event{};
        event.type = type;
        event.button.button = uint8_t(button);
        event.button.x = int(mouse_.x);
        event.button.y = int(Height() - mouse_.y);
        Input::Take(event);
    }
    std::map<int, Vec2> places_;
    Vec2 mouse_;
};

}  // namespace engine
