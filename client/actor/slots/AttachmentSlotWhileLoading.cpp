// What is visible while a model loads: the old model, and an effect during a download.
#include "client/actor/model/ActorModelBuilder.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/frame/config/SceneDefault.h"

namespace client {

// Empties the slot for a new model. The old model stays visible until the new one is complete.
void AttachmentSlot::UnloadModel() {
    UnloadSkin();
    UnloadFace();
    OnNewModel();
    m_ActorAnimControl = nullptr;
    if (!m_Model) return;
    PopAnimatorPose();
    m_DelayDespawnOldAttachments.push_back(std::exchange(m_Model, nullptr));
}

void AttachmentSlot::OnShowDownloadEffect(bool flag) {
    IEffectManager& effects = *EffectSystemLocator::effectManager;
    if (const int last = std::exchange(m_LoadingEffectHandle, 0); last > 0) effects.StopEffect(last);
    if (!flag || !m_Row || !m_ModelBuilder) return;
    const int layer = m_ModelBuilder->rendererLayer;
    const SharedList<int> holders =
        SceneDefault::Is3DGUILayer(layer) ? m_Row->GetGUIPlaceHolder() : m_Row->GetScenePlaceHolder();
    if (!holders) return;
    EffectObject* played;
    if (!effects.PlayEffect(played, holders[0], EffectSystemLocator::globalEffectLOD(), layer)) return;
    m_LoadingEffectHandle = played->Handle();
    played->transform().SetParent(m_ModelBuilder->transform.get(), Placement::Local);
}

}  // namespace client
