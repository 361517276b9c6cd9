// The death of a creature. Starts when the model is loaded. A strong last hit throws the creature back.
#include "client/action/ActionDefine.h"
#include "client/entity/commands/LifeCommands.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/HideEntityReasonFlag.h"
#include "client/entity/world/IEntityWorld.h"
#include "client/tables/SharedTable.h"

namespace client {

void DeadCommand::Init(Creature& cc, int id, int p, const DeathParams& death) {
    Begin(cc, p);
    m_BehaviorID = id;
    death_ = death;
    m_IsDying = false;
}

void DeadCommand::OnAwake() {
    if (m_Creature->IsBodyLoaded()) StartDying();
}

eCommandState DeadCommand::OnUpdate() {
    if (m_IsDying) return OnBehaviorUpdate();
    if (m_Creature->IsBodyLoaded()) StartDying();
    return eCommandState::eNone;
}

void DeadCommand::StartDying() {
    m_IsDying = true;
    Creature& creature = *m_Creature;
    creature.SetShadowEnable(false, HideEntityReasonFlag::Dead);
    HideNameOfDead();
    creature.SetSelectableWithLogic(false);
    ActionRunner* runner = creature.mainActionRunner();
    const bool isLoaded = LoadDeath(runner);
    if (isLoaded) runner->SetSharedVariable(N_SOUNDID, death_.soundID);
    StartBehavior(runner, isLoaded);
}

void DeadCommand::OnComplete() {
    m_Creature->OnCommandDeadComplete();
    m_Creature->SetShadowEnable(true, HideEntityReasonFlag::Dead);
}

// Hides the overhead display at once if the options of the creature's type say so.
void DeadCommand::HideNameOfDead() const {
    const entity_hud_option* option = FindRow<entity_hud_option>(m_Creature->entityType());
    if (option && option->hide_when_dead) m_Creature->SetHUDEnable(false, HideEntityReasonFlag::Dead);
}

// ---- behaviour: the creature's own, or that of the skill that killed it

bool DeadCommand::LoadDeath(ActionRunner* runner) {
    if (death_.isBaiShi || death_.SkillID < 1) {
        if (!LoadBehavior(runner, m_BehaviorID)) return false;
        if (!death_.isBaiShi && death_.delayRemove > 0) runner->SetSharedVariable(F_WAIT, death_.delayRemove);
        return true;
    }
    if (!LoadBehavior(runner, death_.skillBehaviorID, death_.SkillID)) return false;
    const std::optional<Vec3> target = KickTarget();
    if (target) runner->SetSharedVariable(V_MOVETO, *target);
    runner->SetSharedVariable(B_ISMOVE, target.has_value());
    runner->SetSharedVariable(N_BEHAVIORID, m_BehaviorID);
    return true;
}

// Returns where the hit throws the creature. Empty if the hit is too weak for its weight, or if the killer is gone or
// stands in the same place.
std::optional<Vec3> DeadCommand::KickTarget() const {
    const Creature& creature = *m_Creature;
    Creature* killer = nullptr;
    if (death_.KickDis < 1 || !creature.entityWorld() || !creature.entityWorld()->FindEntity(death_.killer, killer))
        return std::nullopt;
    const Vec3 place = creature.GetPosition3D(), from = killer->GetPosition3D();
    const float length =
        float(death_.KickDis) * EntityDefines::CMETER_TO_METER * EntityDefines::EntityWeightPower(creature, 100);
    if (Distance(place, from) <= 0.1f || length <= 0.1f) return std::nullopt;
    const Vec3 away = Vec3(place.x - from.x, 0, place.z - from.z).normalized();
    const Vec3 direction = death_.KickType == 0 ? killer->GetForward() : away;
    return Vec3(place.x + direction.x * length, place.y, place.z + direction.z * length);
}

}  // namespace client
