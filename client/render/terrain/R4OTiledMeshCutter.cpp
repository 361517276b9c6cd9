#include "client/render/terrain/R4OTiledMeshCutter.h"

#include "engine/render/Lightmaps.h"
#include "engine/render/StaticBatching.h"

namespace client {

// Merges the tiles, and then destroys the meshes of all tiles that were merged. A tile that wasn't merged keeps its
// mesh.
void R4OTiledMeshCutter::OnAfterSceneLoaded(bool isRuntimeScene) {
    for (size_t i = 0; i < std::min(m_TiledMeshRenderers.size(), m_TiledMeshRenderersLightMapData.size()); ++i)
        if (m_TiledMeshRenderers[i])
            m_TiledMeshRenderers[i]->SetLightmap(
                Lightmaps::PlaceOf(m_TiledMeshRenderersLightMapData[i].index, *sceneObject().scene()),
                m_TiledMeshRenderersLightMapData[i].scaleOffset);
    if (runTimeBatching) {
        StaticBatching::Combine(sceneObject());
        for (const Ref<MeshRenderer>& tile : m_TiledMeshRenderers)
            if (isRuntimeScene && tile && tile->isStaticPiece() && tile->mesh()) DestroyImmediate(*tile->mesh());
    }
    if (meshFilter) meshFilter->sceneObject().SetActive(false);
}

void R4OVisibleSphere::Awake() {
    if (m_IsVisibleSphereDataOnly) boundCenter = transform().position() + offset;
}

}  // namespace client
