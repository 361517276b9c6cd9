// How fine the shaders of effects may be, for all of them.
#pragma once

#include "client/Common.h"

namespace client {

struct UberVFXShaderLOD {
    // Kept for who asks: this engine's shaders have one level each.
    static inline int globalMaximumLOD = std::numeric_limits<int>::max();
    BOOST_DESCRIBE_CLASS(UberVFXShaderLOD, (), (globalMaximumLOD), (), ())
};

}  // namespace client
