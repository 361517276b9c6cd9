// Draws many copies of a few meshes for one frame, each copy with its own colour and direction:
//
//     MeshInstanceDrawerBuffer copies(64);                  // at most 64 copies of each mesh
//     copies.Push(mesh, material, matrix, tint, tail);
//     copies.Draw(layer);
//
// The material's shader declares colour and direction as `instanced` properties.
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
    // adds a copy, unless there are already `size` copies
    void Push(const Matrix4& matrix, const Vec4& color, const Vec4& dir);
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

    // Adds a copy of a mesh. All copies of a mesh are drawn with the material of the first one.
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
