// Registers what this module loads from bundles and scenes: the asset kinds texture, mesh, shader and material, and the
// members "render" (RenderSettings) and "lightmaps" of scenes. A material's file:
//
//     {"shader": "Scene/Lit", "colors": {"_Color": [1, 0.5, 0, 1]}, "floats": {"_Cutoff": 0.3},
//      "textures": {"_MainTex": "bark"}, "keywords": ["_CUTOUT"]}
#pragma once

namespace engine {

// Must be called after RegisterRenderTypes. Needs no device. If the device draws ASTC, such textures aren't decoded.
void AddRenderKinds(bool drawsAstc = false);

}  // namespace engine
