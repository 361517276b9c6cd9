// The screen that shows how far the start is. Scripts have a nicer one: they hand it over, and take it away in the end.
#pragma once

#include "client/Common.h"
#include "engine/core/Object.h"

namespace client {

class IUIWindow;

class ILoadingScreen {
public:
    virtual ~ILoadingScreen() = default;
    // None outside the start.
    static ILoadingScreen* Current() { return current_.get(); }
    static void Provide(ILoadingScreen* screen) { current_ = screen; }

    // Child 0 of the window is the text, 1 the bar, 5 the bar's value.
    virtual void BindUILoading(const IUIWindow& window) = 0;

private:
    static inline Ref<ILoadingScreen> current_;
};

}  // namespace client
