// An OpenGL context that draws into a window or off screen. Only this folder includes this header.
#pragma once

#include "engine/Common.h"

namespace engine {

class Window;

class GlContext {
public:
    static std::unique_ptr<GlContext> OffScreen(int width, int height);
    static std::unique_ptr<GlContext> ForWindow(Window& window);

    virtual ~GlContext() = default;
    virtual void Activate() = 0;
    virtual void Swap() = 0;
    virtual bool hasScreen() const = 0;
    virtual int width() const = 0;
    virtual int height() const = 0;

    // Called when a phone has discarded the graphics context with all its resources and has created an empty one.
    std::function<void()> onRenewal;
};

}  // namespace engine
