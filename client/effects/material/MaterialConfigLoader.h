// Named looks for materials, from the bundle of material configurations.
#pragma once

#include "client/Common.h"
#include "engine/render/Material.h"

namespace client {

struct MaterialConfigLoader {
    // LATER: fills `material` with what the configuration says.
    static void CopyFromMaterial(const std::string& configName, Material& material) {}
};

}  // namespace client
