// The screen that shows the progress of the start-up. Scripts can replace its window by one of their own.
#pragma once

#include "client/Common.h"
#include "engine/core/Object.h"

namespace client {

class IUIWindow;

class ILoadingScreen {
public:
    virtual ~ILoadingScreen() = default;
    // Returns the loading screen, which only exists during start-up; otherwise null.
    static ILoadingScreen* Current() { return current_.get(); }
    static void Provide(ILoadingScreen* screen) { current_ = screen; }

    // Uses the window's child 0 for the text, 1 for the bar and 5 for the percentage.
    virtual void BindUILoading(const IUIWindow& window) = 0;

private:
    static inline Ref<ILoadingScreen> current_;
};

}  // namespace client
