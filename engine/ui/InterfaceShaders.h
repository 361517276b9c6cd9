// How graphics are drawn when they have no material of their own. They exist before any content does.
//
// Shaders for graphics read "_MainTex", the corner's colour, and "_ClipRect" in the canvas's space; see the sources.
#pragma once

#include "engine/render/Material.h"

namespace engine {

class InterfaceShaders {
public:
    static void Install();  // "Interface/Image", "Interface/Text", "Interface/DistanceText"
    static Material& imageMaterial();
    static Material& textMaterial();
    static Material& distanceTextMaterial();
};

}  // namespace engine
