// What this room adds to bundles and scenes: the kinds texture, mesh, shader and material, and the member "render" of
// scenes (RenderSettings). A material's file:
//
//     {"shader": "Scene/Lit", "colors": {"_Color": [1, 0.5, 0, 1]}, "floats": {"_Cutoff": 0.3},
//      "textures": {"_MainTex": "bark"}, "keywords": ["_CUTOUT"]}
#pragma once

namespace engine {

// After RegisterRenderTypes; needs no device.
void AddRenderKinds();

}  // namespace engine
