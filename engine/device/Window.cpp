#include "engine/device/Window.h"

#define SDL_MAIN_HANDLED
#include <SDL.h>

#include "engine/core/Errors.h"
#include "engine/platform/DesktopWindow.h"

namespace engine {

Window::Window(const std::string& title, int width, int height) {
    SDL_SetMainReady();
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw InvalidOperation(fmt::format("no window can be opened here: {}", SDL_GetError()));
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window_) {
        std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw InvalidOperation(fmt::format("no window of {} x {}: {}", width, height, reason));
    }
    JoinDesktop();
}

void Window::JoinDesktop() {
    SDL_Window* window = window_;
    DesktopWindow::size = [window] {
        DesktopWindow::Size size;
        SDL_GetWindowSize(window, &size.width, &size.height);
        return size;
    };
    DesktopWindow::screenSize = [] {
        SDL_Rect screen{};
        SDL_GetDisplayBounds(0, &screen);
        return DesktopWindow::Size{screen.w, screen.h};
    };
    DesktopWindow::setPosition = [window](int x, int y) { SDL_SetWindowPosition(window, x, y); };
    DesktopWindow::setTitle = [window](const std::string& title) { SDL_SetWindowTitle(window, title.c_str()); };
    DesktopWindow::setMinimumSize = [window](DesktopWindow::Size size) {
        SDL_SetWindowMinimumSize(window, std::max(size.width, 1), std::max(size.height, 1));
    };
}

Window::~Window() {
    DesktopWindow::size = DesktopWindow::screenSize = [] { return DesktopWindow::Size(); };
    DesktopWindow::setPosition = [](int, int) {};
    DesktopWindow::setTitle = [](const std::string&) {};
    DesktopWindow::setMinimumSize = [](DesktopWindow::Size) {};
    SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Poll() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) closed_ = true;
        events.Fire(event);
    }
}

int Window::width() const {
    int width = 0;
    SDL_GL_GetDrawableSize(window_, &width, nullptr);
    return width;
}

int Window::height() const {
    int height = 0;
    SDL_GL_GetDrawableSize(window_, nullptr, &height);
    return height;
}

float Window::pixelRatio() const {
    int points = 0;
    SDL_GetWindowSize(window_, &points, nullptr);
    return points > 0 ? float(width()) / float(points) : 1;
}

}  // namespace engine
