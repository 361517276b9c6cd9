// The few shaders that must exist before any content is loaded. All others come from files.
#pragma once

#include "engine/render/Material.h"

namespace engine {

class BuiltInShaders {
public:
    static void Install();  // creates "Copy", "Color", "Texture", "Plain", "Sky", "Sky/Panorama" and the image effects
    static Material& errorMaterial();
    static Material& copyMaterial();
    static Material& skyMaterial();
    static Material& plainMaterial();  // light gray, lit
    static Shader& shadowCaster();     // replaces the shaders of all objects that are drawn into a shadow map
};

}  // namespace engine
