// The few shaders that must exist before any content is loaded. All others come from files.
#pragma once

#include "engine/render/Material.h"

namespace engine {

class BuiltInShaders {
public:
    static void Install();  // "Copy", "Color", "Texture", "Plain", "Sky", "Sky/Panorama", image effects
    static Material& errorMaterial();
    static Material& copyMaterial();
    static Material& skyMaterial();
    static Material& plainMaterial();  // light gray, lit
};

}  // namespace engine
