/*
 * Collects copies of meshes during a frame and draws each mesh's copies with one instanced call.
 * The buffer finds or fetches a drawer for the mesh, and the drawer stores matrix, colour and
 * direction in three parallel lists. Drawing hands these lists to the renderer and then returns
 * the drawers to the pool, so callers push their copies again for the next frame.
 */
#include "client/render/MeshInstanceDrawer.h"

#include "engine/render/Render.h"

namespace client {

std::unique_ptr<MeshInstanceDrawer> MeshInstanceDrawer::Get(size_t size, Mesh& mesh, Material& material) {
    std::unique_ptr<MeshInstanceDrawer> drawer = ObjectRecyclablePool<MeshInstanceDrawer>::Get();
    drawer->size_ = size;
    drawer->m_SharedMesh = &mesh;
    drawer->m_SharedMaterial = &material;
    // This changes the caller's own material, and recycling the drawer doesn't switch it back.
    material.instancing = true;
    return drawer;
}
void MeshInstanceDrawer::Recycle(std::unique_ptr<MeshInstanceDrawer> drawer) {
    ObjectRecyclablePool<MeshInstanceDrawer>::Recycle(std::move(drawer));
}

void MeshInstanceDrawer::Push(const Matrix4& matrix, const Vec4& color, const Vec4& dir) {
    // The three lists grow together, so checking one is enough. With a size of 64, the 65th copy
    // is dropped silently.
    if (m_DrawMeshInstanceMatrix4x4.size() >= size_) return;
    m_DrawMeshInstanceMatrix4x4.push_back(matrix);
    m_DrawMeshInstanceColorArray.push_back(color);
    m_DrawMeshInstanceTailArray.push_back(dir);
}

void MeshInstanceDrawer::Draw(int colorPropID, int vectorPropID, PropertyBlock& block, int layer) {
    if (!m_SharedMesh || !m_SharedMaterial) return;
    block.SetVectors(colorPropID, m_DrawMeshInstanceColorArray);
    block.SetVectors(vectorPropID, m_DrawMeshInstanceTailArray);
    Render::DrawMeshInstanced(*m_SharedMesh, 0, *m_SharedMaterial, m_DrawMeshInstanceMatrix4x4, &block, layer);
}

void MeshInstanceDrawer::OnRecycle() {
    m_SharedMesh = nullptr;
    m_SharedMaterial = nullptr;
    m_DrawMeshInstanceMatrix4x4.clear();
    m_DrawMeshInstanceColorArray.clear();
    m_DrawMeshInstanceTailArray.clear();
}

// ---- MeshInstanceDrawerBuffer

void MeshInstanceDrawerBuffer::Push(Mesh& mesh, Material& material, const Matrix4& matrix, const Vec4& color,
                                    const Vec4& vector) {
    if (!enabled) return;
    auto drawer = std::find_if(m_MeshInstanceRenderers.begin(), m_MeshInstanceRenderers.end(),
                               [&](const auto& each) { return each->mesh() == &mesh; });
    // insert() returns the position of the new drawer. The old iterator can't be used afterwards,
    // because the vector may have moved.
    if (drawer == m_MeshInstanceRenderers.end())
        drawer = m_MeshInstanceRenderers.insert(drawer, MeshInstanceDrawer::Get(m_MaxMeshSize, mesh, material));
    (*drawer)->Push(matrix, color, vector);
}

void MeshInstanceDrawerBuffer::Draw(int layer) {
    if (!enabled) return;
    for (const auto& each : m_MeshInstanceRenderers) {
        // The block is shared by all drawers, so values of the previous mesh must not carry over.
        m_SharedMaterialPropertyBlock.Clear();
        each->Draw(colorPropID, vectorPropID, m_SharedMaterialPropertyBlock, layer);
    }
    RecycleAll();
}

void MeshInstanceDrawerBuffer::Cleanup() {
    enabled = false;
    colorPropID = vectorPropID = 0;
    RecycleAll();
}

void MeshInstanceDrawerBuffer::RecycleAll() {
    // Moving leaves null pointers in the list, which is why it is cleared right after.
    for (auto& each : m_MeshInstanceRenderers) MeshInstanceDrawer::Recycle(std::move(each));
    m_MeshInstanceRenderers.clear();
}

}  // namespace client
