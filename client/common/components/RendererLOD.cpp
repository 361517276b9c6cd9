#include "client/common/components/RendererLOD.h"

namespace client {

void RendererLODManager::AddRendererLOD(LODBase& lod) {
    m_rendererLODDic.TryAdd(lod.instanceId(), &lod);
}
void RendererLODManager::RemoveRendererLOD(const LODBase& lod) {
    m_rendererLODDic.Remove(lod.instanceId());
}

void RendererLODManager::SetGlobalLOD(int LODLevel) {
    for (auto& [id, lod] : m_rendererLODDic)  // those that are switched on by it wait for the next level
        if (lod) lod->SetLOD(LODLevel);
    globalLODVaule = LODLevel;
}

void RendererLODManager::SetGameObjectInPreviewRendering(SceneObject* go, bool isInPreview) {
    if (!go) return;
    for (LODBase* lod : go->GetComponentsInChildren<LODBase>()) lod->SetIsPreview(isInPreview);
}

void LODBase::SetPreview(bool isPreview) {
    // The same level may show other parts now.
    if (std::exchange(m_isPreview, isPreview) != isPreview) m_currentLOD = -1;
}

void LODBase::SetLOD(int LODLevel) {
    if (LODLevel >= PreviewLODBase) {
        SetPreview(true);
        _SetLOD(std::min(LODLevel / PreviewLODBase, m_maxPreviewLOD));
    } else if (LODLevel <= 0) {
        SetPreview(false);
        _SetLOD(std::min(RendererLODManager::Instance().GetCurrentGlobalLODValue(), m_maxSceneViewLOD));
    } else if (!m_isPreview) {
        _SetLOD(std::min(LODLevel, m_maxSceneViewLOD));
    }
}

void LODBase::OnDespawn() {
    SetEnabled(false);
    m_isPreview = false;
}

void LODBase::Start() {
    if (m_setLODInStart) SetLOD(RendererLODManager::Instance().GetCurrentGlobalLODValue());
}

void GameObjectStateByLOD::_SetLOD(int LODLevel) {
    if (!CanDoLOD(LODLevel)) return;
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
    AttachedRenderer.clear();
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>()) AttachedRenderer.push_back(renderer);
}

void RendererSetter::SetLayer() {
    for (const Ref<Renderer>& renderer : AttachedRenderer)
        if (renderer) renderer->SetSortingLayerId(SortingLayerID);
}

}  // namespace client
