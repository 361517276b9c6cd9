// Many copies of a few meshes, each with a colour and a direction of its own, for one frame:
//
//     MeshInstanceDrawerBuffer copies(64);                  // at most so many of each mesh
//     copies.Push(mesh, material, matrix, tint, tail);
//     copies.Draw(layer);
//
// The material's shader names the two as `instanced` properties.
#pragma once

#include "client/assets/pools/ObjectPool.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace client {

// The copies of one mesh. Its lists keep their memory from frame to frame.
class MeshInstanceDrawer final : public IRecyclable {
public:
    static std::unique_ptr<MeshInstanceDrawer> Get(size_t size, Mesh& mesh, Material& material);
    static void Recycle(std::unique_ptr<MeshInstanceDrawer> drawer);

    const Mesh* mesh() const { return m_SharedMesh.get(); }
    void Push(const Matrix4& matrix, const Vec4& color, const Vec4& dir);  // what is too much is left out
    void Draw(int colorPropID, int vectorPropID, PropertyBlock& block, int layer);
    void OnRecycle() override;

private:
    Strong<Mesh> m_SharedMesh;
    Strong<Material> m_SharedMaterial;
    size_t size_ = 0;
    std::vector<Matrix4> m_DrawMeshInstanceMatrix4x4;
    std::vector<Vec4> m_DrawMeshInstanceColorArray, m_DrawMeshInstanceTailArray;
};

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
    void RecycleAll();

    const size_t m_MaxMeshSize;
    std::vector<std::unique_ptr<MeshInstanceDrawer>> m_MeshInstanceRenderers;
    PropertyBlock m_SharedMaterialPropertyBlock;
};

}  // namespace client
