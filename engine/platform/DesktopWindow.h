// Functions of the program's window on a desktop. The window fills them in; without a window they do nothing.
#pragma once

#include "engine/Common.h"

namespace engine {

struct DesktopWindow {
    struct Size {
        int width, height;
    };
    static inline std::function<Size()> size = [] { return Size{}; };
    static inline std::function<Size()> screenSize = [] { return Size{}; };
    static inline std::function<void(int x, int y)> setPosition = [](int, int) {};
    static inline std::function<void(const std::string&)> setTitle = [](const std::string&) {};
    static inline std::function<void(Size)> setMinimumSize = [](Size) {};

    static inline std::function<bool()> isFullScreen = [] { return false; };
    static inline std::function<int()> refreshRate = [] { return 0; };  // in Hz; 0 if unknown
    // `refreshRate` applies only to full screen.
    static inline std::function<void(Size, bool fullScreen, int refreshRate)> setMode = [](Size, bool, int) {};
};

}  // namespace engine
