// Small things of different shapes in one call: names and bars over heads, sparks. Their corners are copied side by
// side, each hanging on a bone that lies where its thing does; so the shader reads the same numbers as if each went
// alone.
//
//     if (SmallMeshes::Fit(a, b)) small.Draw(painter, {a, b});     // in this order
//
// Whoever calls knows already that all of them look alike.
#pragma once

#include "engine/render/Painter.h"

namespace engine {

class SmallMeshes {
public:
    static constexpr size_t most = 256;  // as many as a shader knows bones
    static bool Fit(const DrawBatch& a, const DrawBatch& b);
    void Draw(Painter& painter, std::span<const DrawList::Entry> entries);

private:
    void Add(Mesh& all, const DrawBatch& batch, size_t bone);

    std::array<Strong<Mesh>, 8> meshes_;  // in turns, so that none changes while the device still draws it
    size_t turn_ = 0;
    std::vector<Vec4> weights_, bones_, matrices_;
};

}  // namespace engine
