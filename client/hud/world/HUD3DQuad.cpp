#include "client/hud/world/HUD3DQuad.h"

#include "engine/render/Renderer.h"

namespace client {

// Sets the colour on the renderer, since displays of one template share the material.
void HUD3DQuad::Paint() {
    Renderer* drawn = GetComponent<Renderer>();
    if (!drawn) return;
    static const int color = PropertyId("_Color");
    static PropertyBlock block;
    drawn->GetPropertyBlock(block);
    block.SetColor(color, _color);
    drawn->SetPropertyBlock(&block);
}

}  // namespace client
