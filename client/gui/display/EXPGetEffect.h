// Experience that flies from where it was won to its place on the screen.
#pragma once

#include "client/Common.h"
#include "engine/math/Vec.h"

namespace client {

struct EXPGetEffect {
    // Only in some scenes, unless forced. LATER: the icons that fly.
    static inline std::function<void(const Vec3& fromPosition, bool force)> NewEffect = [](const Vec3&, bool) {};
};

}  // namespace client
