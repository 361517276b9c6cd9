/*
 * Starts a looked-up effect on construction, moves it between skeleton node and creature as
 * visibility changes, and stops it on destruction. The effect handle links these steps; 0 means
 * that there is nothing to move or stop.
 */
#include "client/entity/stateeffects/ConstantEffect.h"

#include "client/actor/model/Actor.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/Creature.h"
#include "client/tables/BuffEffectTables.h"

namespace client {

ConstantEffect::ConstantEffect(Creature& creature, int64_t handle, const buffconfig& config)
    : ConstantEffect(creature, handle, config.constantEffect, config.constantEffectHP) {}

ConstantEffect::ConstantEffect(Creature& creature, int64_t handle, int id, std::string hardPoint)
    : handle(handle), m_HardPoint(std::move(hardPoint)) {
    EffectObject* effect = nullptr;
    // On failure the handle stays 0, which turns Attach and the destructor into no-ops.
    if (!EffectSystemLocator::effectManager->PlayEffect(effect, id, EffectSystemLocator::globalEffectLOD())) return;
    m_Effecthandle = effect->Handle();
    Place(effect->transform(), creature, true);
}
ConstantEffect::~ConstantEffect() {
    if (m_Effecthandle) EffectSystemLocator::effectManager->StopEffect(m_Effecthandle);
}

void ConstantEffect::Place(Transform& effect, Creature& creature, bool isVisible) const {
    Transform* node = nullptr;
    if (isVisible && !m_HardPoint.empty() && creature.hasActor())
        creature.actor()->GetAttachmentPoint(m_HardPoint, node, false);
    // Also the fallback when the actor lacks the named node.
    effect.SetParent(node ? node : &creature.transform(), Placement::Local);
}

void ConstantEffect::Attach(Creature& creature, bool isVisible) {
    // Without a hard point the effect already hangs on the creature itself, whatever the
    // visibility, so there is nothing to move.
    if (!m_Effecthandle || m_HardPoint.empty()) return;
    if (EffectObjectBase* effect = EffectSystemLocator::effectManager->FindEffect(m_Effecthandle))
        Place(effect->transform(), creature, isVisible);
    else
        m_Effecthandle = 0;  // the effect has ended by itself
}

}  // namespace client
