// The program's window and its input events.
//
//     Window window("Client", 1280, 720);
//     window.events.Add([](const SDL_Event& event) { ... });   // keys, fingers, text, gamepads
//     while (!window.closed()) { window.Poll(); world.Frame(...); }
#pragma once

#include "engine/core/Signal.h"

union SDL_Event;
struct SDL_Window;

namespace engine {

class Window {
public:
    Window(const std::string& title, int width, int height);
    ~Window();
    Window(const Window&) = delete;

    // Handles all events that have arrived since the last call and passes them to the listeners of `events`.
    void Poll();
    Signal<void(const SDL_Event&)> events;
    bool closed() const { return closed_; }
    // Returns true while the program should pause because another window has the focus; see
    // Application::runInBackground.
    bool resting() const;
    bool isSeen() const;  // false while it is minimised or hidden

    // Passes events that concern the whole program to the world: focus, pause, low memory, a turned phone.
    static void TellWorld(const SDL_Event& event);

    int width() const;  // in pixels; on high-resolution displays these are finer than the pointer's coordinates
    int height() const;
    // Pixels per unit of the pointer's coordinates.
    float pixelRatio() const;

    SDL_Window* handle() const { return window_; }

private:
    void JoinDesktop();

    SDL_Window* window_ = nullptr;
    bool closed_ = false;
    static inline bool focused_ = true;
};

}  // namespace engine
