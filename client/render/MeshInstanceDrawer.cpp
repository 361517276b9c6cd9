#include "client/render/MeshInstanceDrawer.h"

#include "engine/render/Render.h"

namespace client {

void MeshInstanceDrawerBuffer::Push(Mesh& mesh, Material& material, const Matrix4& matrix, const Vec4& color,
                                    const Vec4& vector) {
    if (!enabled) return;
    auto drawer = std::find_if(m_MeshInstanceRenderers.begin(), m_MeshInstanceRenderers.end(),
                               [&](const Drawer& each) { return each.mesh == &mesh; });
    if (drawer == m_MeshInstanceRenderers.end()) {
        material.instancing = true;
        drawer = m_MeshInstanceRenderers.insert(drawer, {&mesh, &material, {}, {}, {}});
    }
    if (drawer->matrices.size() >= m_MaxMeshSize) return;
    drawer->matrices.push_back(matrix);
    drawer->colors.push_back(color);
    drawer->vectors.push_back(vector);
}

void MeshInstanceDrawerBuffer::Draw(int layer) {
    if (!enabled) return;
    for (Drawer& each : m_MeshInstanceRenderers) {
        if (!each.mesh || !each.material) continue;
        m_SharedMaterialPropertyBlock.Clear();
        m_SharedMaterialPropertyBlock.SetVectors(colorPropID, each.colors);
        m_SharedMaterialPropertyBlock.SetVectors(vectorPropID, each.vectors);
        Render::DrawMeshInstanced(*each.mesh, 0, *each.material, each.matrices, &m_SharedMaterialPropertyBlock, layer);
    }
    m_MeshInstanceRenderers.clear();
}

void MeshInstanceDrawerBuffer::Cleanup() {
    enabled = false;
    colorPropID = vectorPropID = 0;
    m_MeshInstanceRenderers.clear();
}

}  // namespace client
