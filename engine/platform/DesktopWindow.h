// The program's window as a desktop knows it. The window fills this in; without one nothing happens.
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
};

}  // namespace engine
