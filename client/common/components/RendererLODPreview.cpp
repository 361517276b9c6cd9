// Selects a model's level of detail: in a preview window by the window's own level, otherwise by the global level.
#include "client/common/components/RendererLOD.h"

namespace client {

void LODBase::Start() {
    if (m_setLODInStart) SetLOD(RendererLODManager::Instance().GetCurrentGlobalLODValue());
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

void LODBase::SetPreview(bool isPreview) {
    // Forces an update, since the same level may show other parts now.
    if (std::exchange(m_isPreview, isPreview) != isPreview) m_currentLOD = -1;
}

void LODBase::OnDespawn() {
    SetEnabled(false);
    m_isPreview = false;
}

void RendererLODManager::SetGameObjectInPreviewRendering(SceneObject* go, bool isInPreview) {
    if (!go) return;
    for (LODBase* lod : go->GetComponentsInChildren<LODBase>()) lod->SetIsPreview(isInPreview);
}

}  // namespace client
