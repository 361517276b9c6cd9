// Many copies of a few meshes, each with a colour and a direction of its own, for one frame:
//
//     MeshInstanceDrawerBuffer copies(64);                  // at most so many of each mesh
//     copies.Push(mesh, material, matrix, tint, tail);
//     copies.Draw(layer);
//
// The material's shader names the two as `instanced` properties.
#pragma once

#include "client/Common.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace client {

class MeshInstanceDrawerBuffer {
public:
    explicit MeshInstanceDrawerBuffer(size_t size) : m_MaxMeshSize(size) {}

    bool enabled = false;
    int colorPropID = 0, vectorPropID = 0;

    // The first one's material serves all copies of a mesh.
    void Push(Mesh& mesh, Material& material, const Matrix4& matrix, const Vec4& color, const Vec4& vector);
    void Draw(int layer = 0);
    void Cleanup();

private:
    struct Drawer {
        Strong<Mesh> mesh;
        Strong<Material> material;
        std::vector<Matrix4> matrices;
        std::vector<Vec4> colors, vectors;
    };
    const size_t m_MaxMeshSize;
    std::vector<Drawer> m_MeshInstanceRenderers;
    PropertyBlock m_SharedMaterialPropertyBlock;
};

}  // namespace client
