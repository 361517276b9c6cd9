#include "engine/device/GlContext.h"

#include <SDL.h>
#include <epoxy/egl.h>

#include "engine/core/Errors.h"
#include "engine/device/Window.h"

namespace engine {
namespace {

class WindowContext : public GlContext {
public:
    explicit WindowContext(Window& window) : window_(window), context_(SDL_GL_CreateContext(window.handle())) {
        if (!context_)
            throw InvalidOperation(fmt::format("this machine can't draw with OpenGL ES 3: {}", SDL_GetError()));
        SDL_GL_SetSwapInterval(1);
        window_.events.Add(listener_);
    }
    ~WindowContext() override {
        window_.events.Remove(listener_);
        SDL_GL_DeleteContext(context_);
    }
    void Activate() override { SDL_GL_MakeCurrent(window_.handle(), context_); }
    void Swap() override { SDL_GL_SwapWindow(window_.handle()); }
    bool hasScreen() const override { return true; }
    int width() const override { return window_.width(); }
    int height() const override { return window_.height(); }

private:
    void Hear(const SDL_Event& event) {
        if (event.type != SDL_RENDER_DEVICE_RESET) return;
        context_ = SDL_GL_GetCurrentContext();
        if (onRenewal) onRenewal();
    }

    Window& window_;
    SDL_GLContext context_;
    const Delegate<void(const SDL_Event&)> listener_{this, &WindowContext::Hear};
};

// All contexts share one EGL display, which is never closed: some drivers fail when they are initialised a second time.
EGLDisplay SharedDisplay() {
    static EGLDisplay display = [] {
        EGLDisplay found = EGL_NO_DISPLAY;
        if (epoxy_has_egl_extension(EGL_NO_DISPLAY, "EGL_MESA_platform_surfaceless"))
            found = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        if (found == EGL_NO_DISPLAY) found = eglGetDisplay(EGL_DEFAULT_DISPLAY);
        if (found == EGL_NO_DISPLAY || !eglInitialize(found, nullptr, nullptr))
            throw InvalidOperation("this machine can't draw off screen: EGL doesn't start");
        return found;
    }();
    return display;
}

class OffScreenContext : public GlContext {
public:
    OffScreenContext(int width, int height) : width_(width), height_(height), display_(SharedDisplay()) {
        eglBindAPI(EGL_OPENGL_ES_API);
        const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_NONE};
        const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
        const EGLint tiny[] = {EGL_WIDTH, 1, EGL_HEIGHT, 1, EGL_NONE};
        EGLConfig config = nullptr;
        EGLint count = 0;
        if (!eglChooseConfig(display_, wanted, &config, 1, &count) || count == 0)
            throw InvalidOperation("this machine can't draw off screen with OpenGL ES 3");
        context_ = eglCreateContext(display_, config, EGL_NO_CONTEXT, version);
        if (!epoxy_has_egl_extension(display_, "EGL_KHR_surfaceless_context"))
            surface_ = eglCreatePbufferSurface(display_, config, tiny);
        if (context_ == EGL_NO_CONTEXT)
            throw InvalidOperation(fmt::format("no context for drawing off screen: EGL error {:#x}", eglGetError()));
    }
    ~OffScreenContext() override {
        eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        if (surface_ != EGL_NO_SURFACE) eglDestroySurface(display_, surface_);
        eglDestroyContext(display_, context_);
    }
    void Activate() override { eglMakeCurrent(display_, surface_, surface_, context_); }
    void Swap() override {}
    bool hasScreen() const override { return false; }
    int width() const override { return width_; }
    int height() const override { return height_; }

private:
    int width_, height_;
    EGLDisplay display_;
    EGLContext context_ = EGL_NO_CONTEXT;
    EGLSurface surface_ = EGL_NO_SURFACE;
};

}  // namespace

std::unique_ptr<GlContext> GlContext::OffScreen(int width, int height) {
    return std::make_unique<OffScreenContext>(width, height);
}
std::unique_ptr<GlContext> GlContext::ForWindow(Window& window) {
    return std::make_unique<WindowContext>(window);
}

}  // namespace engine

#if __has_feature(address_sanitizer)
// Graphics drivers are loaded at run time. Tracking their thread-local storage makes the leak check report false leaks.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}
// Keeps libraries loaded: the leak check at exit can't look into drivers that have been unloaded.
extern "C" int dlclose(void*) {
    return 0;
}
// The desktop's D-Bus library and Mesa's drivers (from version 25 on) leak a little memory by themselves.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libdbus-1.so\nleak:libgallium";
}
extern "C" const char* __lsan_default_options() {
    return "print_suppressions=0";
}
#endif
