// The maximum level of detail of effect shaders.
#pragma once

#include "client/Common.h"

namespace client {

struct UberVFXShaderLOD {
    // Has no effect, as this engine's shaders have only one level; it exists for callers that read or set it.
    static inline int globalMaximumLOD = std::numeric_limits<int>::max();
    BOOST_DESCRIBE_CLASS(UberVFXShaderLOD, (), (globalMaximumLOD), (), ())
};

}  // namespace client
