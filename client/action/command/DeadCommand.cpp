// A strong last blow throws the dying back: which blows do, and where he lands.
#include "client/action/command/LifeCommands.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/HideEntityReasonFlag.h"
#include "client/entity/world/IEntityWorld.h"
#include "client/tables/SharedTable.h"

namespace client {

// Takes the command's own graph when isBaiShi is set or SkillID is below 1, otherwise the one the
// skill named. Variables are written only after the load succeeded, and the result tells
// StartDying whether it did.
bool DeadCommand::LoadDeath(ActionRunner* runner) {
    if (death_.isBaiShi || death_.SkillID < 1) {
        if (!LoadBehavior(runner, m_BehaviorID)) return false;
        if (!death_.isBaiShi && death_.delayRemove > 0) runner->SetSharedVariable(F_WAIT, death_.delayRemove);
        return true;
    }
    if (!LoadBehavior(runner, death_.skillBehaviorID, death_.SkillID)) return false;
    const std::optional<Vec3> target = KickTarget();
    if (target) runner->SetSharedVariable(V_MOVETO, *target);
    // Written whether or not there is a throw, so the graph can tell both cases apart; V_MOVETO is
    // set by this method only when this is true.
    runner->SetSharedVariable(B_ISMOVE, target.has_value());
    runner->SetSharedVariable(N_BEHAVIORID, m_BehaviorID);
    return true;
}

std::optional<Vec3> DeadCommand::KickTarget() const {
    const Creature& creature = *m_Creature;
    Creature* killer = nullptr;
    if (death_.KickDis < 1 || !creature.entityWorld() || !creature.entityWorld()->FindEntity(death_.killer, killer))
        return std::nullopt;
    const Vec3 place = creature.GetPosition3D(), from = killer->GetPosition3D();
    // KickDis counts hundredths and BodySpeedWeight takes off a percentage: 300 with a weight of
    // 20 gives 3 * 80 / 100 = 2.4. A weight of 100 or more leaves nothing, so the next line
    // refuses the throw.
    const float length = float(death_.KickDis) * 0.01f * (100 - creature.BodySpeedWeight) / 100;
    if (Distance(place, from) <= 0.1f || length <= 0.1f) return std::nullopt;
    const Vec3 away = Vec3(place.x - from.x, 0, place.z - from.z).normalized();
    const Vec3 direction = death_.KickType == 0 ? killer->GetForward() : away;
    return Vec3(place.x + direction.x * length, place.y, place.z + direction.z * length);
}

// ---- the dead
// As soon as somebody falls, where the table wants it for his kind.
void DeadCommand::HideNameOfDead() const {
    // Without a row for this entity type the name stays visible.
    const entity_hud_option* option = FindRow<entity_hud_option>(m_Creature->entityType());
    if (option && option->hide_when_dead) m_Creature->SetHUDEnable(false, HideEntityReasonFlag::Dead);
}

}  // namespace client
