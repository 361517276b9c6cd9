// Effects attached to a model end when the model is removed or replaced. Effects on the ground or in flight are not
// affected.
#include "client/actor/model/ActorModelBuilder.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/common/ComponentsBelow.h"
#include "client/effects/play/EffectObjectBase.h"
#include "client/effects/play/EffectSystemLocator.h"

namespace client {

void AttachmentSlot::DestroyEffectsFromRuntime() {
    for (int handle : std::exchange(m_EffectFromRuntime, {})) EffectSystemLocator::effectManager->StopEffect(handle);
}

void AttachmentSlot::EndEffectsBelow(const Transform& node) {
    for (EffectObjectBase* each : ComponentsBelow<EffectObjectBase>(node.sceneObject(), true)) each->RequestSleep(true);
}

void AttachmentSlot::DespawnOldAttachments() {
    if (m_DelayDespawnOldAttachments.empty()) return;
    actorOwner().OnModelGoes();
    DestroyEffectsFromRuntime();
    for (const auto& old : std::exchange(m_DelayDespawnOldAttachments, {})) {
        if (!old) continue;
        EndEffectsBelow(old->transform());
        old->Despawn();
    }
}

// Registers an effect that ends with the model. If there are too many, the oldest one ends.
void AttachmentSlot::AddRuntimeEffectHandle(int handle) {
    constexpr size_t most = EffectSystemLocator::MaxAttachedEffectLifeCheck;
    IEffectManager& effects = *EffectSystemLocator::effectManager;
    if (m_EffectFromRuntime.size() > most)
        std::erase_if(m_EffectFromRuntime, [&](int each) { return !effects.FindEffect(each); });
    if (m_EffectFromRuntime.size() > most) {
        EffectObjectBase* oldest = effects.FindEffect(m_EffectFromRuntime.front());
        m_EffectFromRuntime.erase(m_EffectFromRuntime.begin());
        oldest->RequestSleep(true);
    }
    m_EffectFromRuntime.push_back(handle);
}

}  // namespace client
