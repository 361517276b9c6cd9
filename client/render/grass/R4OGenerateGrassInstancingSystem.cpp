/*
 * Loads a map's packed clumps on demand and hands them, with their kinds of plant, to the
 * component that draws them.
 */
#include "client/render/grass/R4OGenerateGrassInstancingSystem.h"

namespace client {

std::vector<GrassTrunkData>& R4OGrassInstancingProfile::data() {
    // The optional also remembers an empty result. The list lives inside the profile, so whoever
    // keeps the returned reference must keep the profile alive.
    if (!m_Data)
        m_Data = boundingSphereData ? GrassTrunkData::Read(boundingSphereData->bytes()) : std::vector<GrassTrunkData>();
    return *m_Data;
}

void R4OGenerateGrassInstancingSystem::OnAfterSceneLoaded(bool isRuntimeScene) {
    auto* grass = GetComponent<GrassSystemInstancingBuffer>();
    if (!profile || !grass) return;
    grass->vegetationLODSettings = profile->vegetationLODSettings;
    grass->SetGrassTrunkData(profile->data(), profile);
    if (isRuntimeScene) return;
    // Outside a runtime scene, hand-placed plants may still exist and would appear in addition to
    // the instanced ones.
    for (const Ref<SceneObject>& root : m_GrassRoots)
        for (Renderer* plant : root ? root->GetComponentsInChildren<Renderer>() : std::vector<Renderer*>())
            plant->sceneObject().SetActive(false);
}

void R4OGenerateGrassInstancingSystem::SetCullingGroupCamera(Camera* camera) {
    if (auto* grass = GetComponent<GrassSystemInstancingBuffer>()) grass->SetCullingCamera(camera);
}
void R4OGenerateGrassInstancingSystem::SetShowGrass(bool show) {
    m_ShowGrass = show;
    for (const Ref<SceneObject>& root : m_GrassRoots)
        if (root) root->SetActive(show);
}

}  // namespace client
