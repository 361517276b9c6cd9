#include "client/entity/kinds/LivingCreature.h"

#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/stateeffects/StateEffectManager.h"

namespace client {

bool LivingCreature::IsDead() const {
    return GetAttrULong(creature_def::P_MAXHP) != 0 &&
           (GetAttrULong(creature_def::P_HP) == 0 || m_IsDeadCommandRunning);
}

void LivingCreature::OnHPChange(uint64_t new_value, uint64_t old_value) {
    Creature::OnHPChange(new_value, old_value);
    if (new_value != 0 && old_value == 0) CommandRelive();
}

void LivingCreature::EndDeath() {
    if (m_HasDied) {
        // Its body may have sunk into the ground.
        EndMoveTween(false);
        SetOnGround(true, OffGroundReason::Tween);
        // It may also have faded away. Such a short fade makes it visible at once.
        if (auto* effects = FindModule<StateEffectManager>()) effects->EnableFadeIn(0.01f, true);
    }
    Creature::EndDeath();
    SetShadowEnable(true, HideEntityReasonFlag::Dead);
    SetHUDEnable(true, HideEntityReasonFlag::Dead);
    SetSelectableWithLogic(true);
}

void LivingCreature::RefreshAllBodyParts(int modelId, int weaponId, const std::vector<int>& bodyParts) {
    Creature::RefreshAllBodyParts(modelId, weaponId, bodyParts);
    RefreshFlowObjects();
}

}  // namespace client
