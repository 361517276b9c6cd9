// Stealth: enemies don't see the creature; its friends and its own player see it half transparent.
#include "client/entity/creature/Creature.h"
#include "client/entity/stateeffects/StateEffects.h"
#include "client/entity/world/EntityManager.h"

namespace client {

bool StateEffectStealth::IsHiddenFromPlayer(const Creature& creature) {
    const Creature* player = EntityManager::MainPlayer();
    return player && player != &creature && creature.IsEnemy(*player);
}
void StateEffectStealth::OnStart(Creature& creature) {
    creature.SetAbnormalCondition(eAbnormalConditions::eStealth, true, true);
    if (IsHiddenFromPlayer(creature))
        creature.SetVisible(false, HideEntityReasonFlag::Stealth, true);
    else
        creature.SetTransparent(0.5f);
}
void StateEffectStealth::OnStop(bool exit) {
    creature().SetAbnormalCondition(eAbnormalConditions::eStealth, false, true);
    if (exit) return;
    if (IsHiddenFromPlayer(creature()))
        creature().SetVisible(true, HideEntityReasonFlag::Stealth, true);
    else
        creature().SetTransparent(1);
}

}  // namespace client
