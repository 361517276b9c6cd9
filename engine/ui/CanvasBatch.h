// Graphics of a canvas that look alike, drawn in one call. Each has a fixed place in the mesh, so one that changes
// writes only its own corners. The canvas's own.
#pragma once

#include "engine/render/Binding.h"
#include "engine/render/DrawList.h"
#include "engine/render/Mesh.h"

namespace engine {

class Graphic;

struct CanvasBatch {
    Strong<Mesh> mesh;
    Strong<Material> material;
    Strong<Texture> texture;
    int clip = -1;  // which of the canvas's
    bool hasExtras = false;
    std::vector<Graphic*> members;  // in drawing order
    Rect reach;                     // around all of them, and perhaps more
    PropertySheet look;
    Bindings bindings;
    DrawBatch draw;

    bool Suits(Material& otherMaterial, Texture* otherTexture, int otherClip, bool extras) const {
        return material.held() == &otherMaterial && texture.held() == otherTexture && clip == otherClip &&
               hasExtras == extras;
    }
    void SetLook(Material& newMaterial, Texture* newTexture);
    void SetClip(const Rect& area);

    // Gives every member its place, with room to grow for those that did before, and writes them.
    void Allot();
    bool HasRoomFor(const Graphic& graphic) const;
    Rect Write(Graphic& graphic);  // gives what it covers
    void WriteColors(Graphic& graphic);
};

}  // namespace engine
