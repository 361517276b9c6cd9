// A window to draw in, and what people do to it.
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

    // Hands on everything that happened since the last call.
    void Poll();
    Signal<void(const SDL_Event&)> events;
    bool closed() const { return closed_; }
    // The program is not to run while others have the keyboard: see Application.
    bool resting() const;
    bool isSeen() const;  // not minimised, nor on another desktop

    // What the system says to the whole program goes to the world: focus, pause, low memory.
    static void TellWorld(const SDL_Event& event);

    int width() const;  // in pixels of the picture, which may be finer than those of the pointer
    int height() const;
    // Pixels of the picture for one step of the pointer.
    float pixelRatio() const;

    SDL_Window* handle() const { return window_; }

private:
    void JoinDesktop();

    SDL_Window* window_ = nullptr;
    bool closed_ = false;
    static inline bool focused_ = true;
};

}  // namespace engine
