#include "client/render/terrain/R4OTiledMeshCutter.h"

#include "engine/render/Lightmaps.h"
#include "engine/render/StaticBatching.h"

namespace client {

// Tiles that were merged have a copy in the common mesh; one alone isn't merged and keeps its own.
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
