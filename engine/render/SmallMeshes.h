// Draws small objects with different meshes in one call, such as names and health bars over heads, or sparks. The
// vertices are copied into one mesh, in which a bone for each object holds the object's matrix. So the shader gets the
// same values as if each object were drawn alone.
//
//     if (SmallMeshes::Fit(a, b)) small.Draw(painter, {a, b});     // in this order
//
// The caller must have checked that all of them use equal shader values.
#pragma once

#include "engine/render/Painter.h"

namespace engine {

class SmallMeshes {
public:
    static constexpr size_t most = 256;  // the number of bones that shaders support
    static bool Fit(const DrawBatch& a, const DrawBatch& b);
    void Draw(Painter& painter, std::span<const DrawList::Entry> entries);

private:
    void Add(Mesh& all, const DrawBatch& batch, size_t bone);

    std::array<Strong<Mesh>, 8> meshes_;  // used in turn, so that no mesh changes while the device still draws it
    size_t turn_ = 0;
    std::vector<Vec4> weights_, bones_, matrices_;
};

}  // namespace engine
