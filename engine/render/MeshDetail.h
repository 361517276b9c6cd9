// What a camera may leave out of a mesh: detail while the object looks small, and blocks of a large mesh that are out
// of view. Stored apart from the meshes, since few of them have it.
//
//     MeshDetail::SetSimpler(*tree, {{farTree, 0.1f}});     // below a tenth of the screen's height
#pragma once

#include "engine/render/Mesh.h"

namespace engine {

class MeshDetail {
public:
    // A level of detail: drawn in place of the mesh while the object's height on the screen is below this share of the
    // screen's height. The quality level's `lodBias` multiplies the object's height.
    struct Simpler {
        Strong<Mesh> mesh;
        float below = 0;
    };
    std::vector<Simpler> simpler;  // from the most detailed to the simplest
    // the number of triangles in each of the `blocks`
    static constexpr int blockSize = 512;
    // The bounding boxes of the blocks into which the mesh's list of triangles is divided.
    std::vector<Bounds> blocks;

    static const MeshDetail* Of(const Mesh& mesh);  // returns the details of a mesh; null for most meshes
    static void SetSimpler(Mesh& mesh, std::vector<Simpler> simpler);
    static void SetBlocks(const Mesh& mesh, std::vector<Bounds> blocks);
    // computes the `blocks` of a mesh; empty for small meshes, and for those that change often
    static std::vector<Bounds> BlocksOf(const Mesh& mesh);
    static void Forget(const Mesh& mesh);
};

}  // namespace engine
