// Where OpenGL draws to: a window, or nowhere. Only this folder includes it.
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

    // A phone took the old one away, with all that was in it, and gave an empty one.
    std::function<void()> onRenewal;
};

}  // namespace engine
