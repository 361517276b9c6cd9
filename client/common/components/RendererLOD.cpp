/*
 * Keeps the registry through which a global level reaches the components, and applies levels to
 * objects, renderers and materials. LODBase::SetLOD() clamps a level before passing it to a
 * _SetLOD() here, which does nothing if that level is already applied. The remaining classes work
 * on renderer lists without regard to levels.
 */
#include "client/common/components/RendererLOD.h"

namespace client {

void RendererLODManager::AddRendererLOD(LODBase& lod) {
    // A GameObjectStateByLOD stays registered while it is disabled, so it can arrive here again
    // under the same id.
    m_rendererLODDic.TryAdd(lod.instanceId(), &lod);
}
void RendererLODManager::RemoveRendererLOD(const LODBase& lod) {
    m_rendererLODDic.Remove(lod.instanceId());
}

void RendererLODManager::SetGlobalLOD(int LODLevel) {
    // components that this loop enables are skipped; they receive their level with the next change
    for (auto& [id, lod] : m_rendererLODDic)
        if (lod) lod->SetLOD(LODLevel);
    globalLODVaule = LODLevel;
}

void GameObjectStateByLOD::_SetLOD(int LODLevel) {
    if (!CanDoLOD(LODLevel)) return;
    // The level is already clamped to the threshold. With a threshold of 2, level 1 hides the
    // objects, while 2 and a clamped 3 show them.
    for (const Ref<SceneObject>& object : gameObjects)
        if (object) object->SetActive(LODLevel >= threshold());
    m_currentLOD = LODLevel;
}

void MeshRendererStateByLOD::_SetLOD(int LODLevel) {
    if (!CanDoLOD(LODLevel)) return;
    for (const Ref<MeshRenderer>& renderer : renderers)
        if (renderer) renderer->SetEnabled(LODLevel >= threshold());
    m_currentLOD = LODLevel;
}

void RendererLOD::_SetLOD(int LODLevel) {
    if (!CanDoLOD(LODLevel)) return;
    // Applies the first entry that has this level and a live renderer, then stops. Without such an
    // entry m_currentLOD stays as it was, so the next call searches again.
    for (const RendererLODConfig& config : m_config) {
        if (config.m_LODLevel != LODLevel || !config.m_renderer) continue;
        config.m_renderer->SetEnabled(config.m_enable);
        config.m_renderer->SetSharedMaterials(config.m_materials);
        m_currentLOD = LODLevel;
        return;
    }
}

void RendererDefault::Awake() {
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>())
        m_config.emplace_back(renderer, renderer->sharedMaterials());
}

void RendererDefault::Revert() {
    for (auto& [renderer, materials] : m_config)
        if (renderer) renderer->SetSharedMaterials(materials);
}

void RendererSetter::GatherInfo() {
    // Makes repeated calls replace the list instead of adding duplicates.
    AttachedRenderer.clear();
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>()) AttachedRenderer.push_back(renderer);
}

void RendererSetter::SetLayer() {
    for (const Ref<Renderer>& renderer : AttachedRenderer)
        if (renderer) renderer->SetSortingLayerId(SortingLayerID);
}

}  // namespace client
