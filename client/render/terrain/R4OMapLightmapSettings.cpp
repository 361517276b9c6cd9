#include "client/render/terrain/R4OMapLightmapSettings.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

void R4OLightmapDataScriptableObject::Apply(const Scene& scene, LightmapMode currentSceneLightmapMode) const {
    if (overrideLightmapData) {
        std::vector<Lightmap> maps;
        for (const R4OLightmapData& each : m_R4OLightmapData)
            maps.push_back({each.lightmapColor, each.lightmapDir, each.shadowMask});
        Lightmaps::Set(maps, scene);
    }
    const bool lacksDirections = currentSceneLightmapMode == LightmapMode::NonDirectional &&
                                 m_LightmapsMode == LightmapMode::CombinedDirectional;
    if (overrideLightmapMode && !lacksDirections) Lightmaps::mode = m_LightmapsMode;
}

void R4OLightmapDataScriptableObject::SaveCurrentSceneLightmapData() {
    m_R4OLightmapData.clear();
    for (const Lightmap& each : Lightmaps::all())
        m_R4OLightmapData.push_back({each.color, each.direction, each.shadowMask});
}

void R4OMapLightmapSettings::SaveDefaultLightmapSettings() {
    if (!m_CurrentSceneLightmapsMode) m_CurrentSceneLightmapsMode = Lightmaps::mode;
}

void R4OMapLightmapSettings::ApplyLightmapData(int index) {
    if (index < 0 || m_LightmapDataScriptableObjects.empty() || index == m_CurrentLightmapDataIndex) return;
    SaveDefaultLightmapSettings();
    m_CurrentLightmapDataIndex = index;
    const auto& set =
        m_LightmapDataScriptableObjects[std::min(size_t(index), m_LightmapDataScriptableObjects.size() - 1)];
    if (set)
        set->Apply(*sceneObject().scene(), *m_CurrentSceneLightmapsMode);
    else
        LogError("lightmap set {} of {} is missing", index, name());
}

void R4ORemoveLightmapBehavior::RemoveLightmap() {
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>(true))
        renderer->SetLightmap(-1, renderer->lightmapScaleOffset());
}

}  // namespace client
