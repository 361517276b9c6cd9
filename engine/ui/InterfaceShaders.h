// The default materials of graphics. They exist before any content is loaded.
//
// Shaders for graphics read "_MainTex", the vertex colour, and "_ClipRect" in the canvas's space; see
// InterfaceShaders.cpp.
#pragma once

#include "engine/render/Material.h"

namespace engine {

class InterfaceShaders {
public:
    static void Install();  // creates "Interface/Image", "Interface/Text" and "Interface/DistanceText"
    static Material& imageMaterial();
    static Material& textMaterial();
    static Material& distanceTextMaterial();
};

}  // namespace engine
