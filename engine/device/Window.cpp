#include "engine/device/Window.h"

#define SDL_MAIN_HANDLED
#include <SDL.h>

#include "engine/core/Errors.h"
#include "engine/core/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/DesktopWindow.h"
#include "engine/platform/DeviceInfo.h"

namespace engine {

Window::Window(const std::string& title, int width, int height) {
    SDL_SetMainReady();
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // otherwise long compositions arrive in pieces
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw InvalidOperation(fmt::format("no window can be opened here: {}", SDL_GetError()));
    // Without a display, SDL falls back to a driver that shows nothing. That counts as a failure, unless the user chose
    // it.
    if (std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen" && !std::getenv("SDL_VIDEODRIVER")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw InvalidOperation("no window can be opened here: no display was found");
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window_) {
        std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw InvalidOperation(fmt::format("can't open a window of {} x {}: {}", width, height, reason));
    }
    // SDL starts text input by itself. An input method would then take keys that are meant for the game.
    SDL_StopTextInput();
    JoinDesktop();
}

// Stores the orientation that the system reports. LandscapeLeft means that the top of the phone, with its camera, is on
// the left; LandscapeRight, on the right.
static void TakeOrientation(int told) {
    switch (told) {
        case SDL_ORIENTATION_LANDSCAPE:
            DeviceInfo::orientation = ScreenOrientation::LandscapeLeft;
            break;
        case SDL_ORIENTATION_LANDSCAPE_FLIPPED:
            DeviceInfo::orientation = ScreenOrientation::LandscapeRight;
            break;
        case SDL_ORIENTATION_PORTRAIT:
            DeviceInfo::orientation = ScreenOrientation::Portrait;
            break;
        case SDL_ORIENTATION_PORTRAIT_FLIPPED:
            DeviceInfo::orientation = ScreenOrientation::PortraitUpsideDown;
            break;
    }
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
    DesktopWindow::isFullScreen = [window] { return (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN) != 0; };
    DesktopWindow::refreshRate = [window] {
        SDL_DisplayMode mode{};
        SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(window), 0), &mode);
        return mode.refresh_rate;
    };
    DesktopWindow::setMode = [window](DesktopWindow::Size size, bool fullScreen, int refreshRate) {
        const SDL_DisplayMode mode{0, size.width, size.height, refreshRate, nullptr};
        if (fullScreen) SDL_SetWindowDisplayMode(window, &mode);
        SDL_SetWindowFullscreen(window, fullScreen ? SDL_WINDOW_FULLSCREEN : 0);
        if (!fullScreen) SDL_SetWindowSize(window, size.width, size.height);
    };
    DeviceInfo::setSystemClipboard = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); };
    DeviceInfo::readSystemClipboard = [] {
        const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
        return std::string(text ? text.get() : "");
    };
    float dotsPerInch = 0;
    if (SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window_), &dotsPerInch, nullptr, nullptr) == 0 && dotsPerInch > 0)
        DeviceInfo::dotsPerInch = dotsPerInch;
    TakeOrientation(SDL_GetDisplayOrientation(SDL_GetWindowDisplayIndex(window_)));
}

Window::~Window() {
    DesktopWindow::size = DesktopWindow::screenSize = [] { return DesktopWindow::Size(); };
    DesktopWindow::setPosition = [](int, int) {};
    DesktopWindow::setTitle = [](const std::string&) {};
    DesktopWindow::setMinimumSize = [](DesktopWindow::Size) {};
    DesktopWindow::isFullScreen = [] { return false; };
    DesktopWindow::refreshRate = [] { return 0; };
    DesktopWindow::setMode = [](DesktopWindow::Size, bool, int) {};
    DeviceInfo::setSystemClipboard = nullptr;
    DeviceInfo::readSystemClipboard = nullptr;
    SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Poll() {
    if (Application::neverSleep == (SDL_IsScreenSaverEnabled() == SDL_TRUE))
        Application::neverSleep ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) closed_ = true;
        TellWorld(event);
        events.Fire(event);
        if (event.type == SDL_TEXTEDITING_EXT) SDL_free(event.editExt.text);
    }
}

bool Window::resting() const {
    return !focused_ && !Application::runInBackground;
}

bool Window::isSeen() const {
    return !(SDL_GetWindowFlags(window_) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

void Window::TellWorld(const SDL_Event& event) {
    World& world = World::current();
    auto focus = [&](bool focused) {
        if (std::exchange(focused_, focused) == focused) return;
        world.Focus(focused);
        if (!Application::runInBackground) world.Pause(!focused);
    };
    switch (event.type) {
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) focus(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) focus(false);
            break;
        case SDL_DISPLAYEVENT:
            if (event.display.event == SDL_DISPLAYEVENT_ORIENTATION) TakeOrientation(event.display.data1);
            break;
        // Phones suspend programs in the background, whatever Application::runInBackground says.
        case SDL_APP_WILLENTERBACKGROUND:
            world.Pause(true);
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            world.Pause(false);
            break;
        case SDL_APP_LOWMEMORY:
            World::lowMemory.Fire();
            break;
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
