// The few shaders that must exist before any content is there. Everything else lies in files.
#pragma once

#include "engine/render/Material.h"

namespace engine {

class BuiltInShaders {
public:
    static void Install();  // "Copy", "Color", "Texture", "Sky"
    static Material& errorMaterial();
    static Material& copyMaterial();
    static Material& skyMaterial();
};

}  // namespace engine
