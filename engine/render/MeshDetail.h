// What cameras may leave out of a mesh: fine shapes while it looks small, and, of a large one, what lies beside the
// view. Kept beside the meshes, since few have any.
//
//     MeshDetail::SetSimpler(*tree, {{farTree, 0.1f}});     // below a tenth of the screen's height
#pragma once

#include "engine/render/Mesh.h"

namespace engine {

class MeshDetail {
public:
    // Drawn instead of the mesh while the thing is lower than a share of the screen's height. The quality level's
    // `lodBias` makes things count as larger or smaller.
    struct Simpler {
        Strong<Mesh> mesh;
        float below = 0;
    };
    std::vector<Simpler> simpler;  // the simplest last
    // Around so many triangles each, in their order.
    static constexpr int blockSize = 512;
    std::vector<Bounds> blocks;

    static const MeshDetail* Of(const Mesh& mesh);  // none for most
    static void SetSimpler(Mesh& mesh, std::vector<Simpler> simpler);
    static void SetBlocks(const Mesh& mesh, std::vector<Bounds> blocks);
    static std::vector<Bounds> BlocksOf(const Mesh& mesh);  // none for small ones, and for those that change often
    static void Forget(const Mesh& mesh);
};

}  // namespace engine
