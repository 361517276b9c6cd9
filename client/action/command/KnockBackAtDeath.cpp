// A strong last blow throws the dying back: which blows do, and where he lands.
#include "client/action/command/LifeCommands.h"
#include "client/action/graph/ActionDefine.h"
#include "client/action/skill/SkillModel.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/world/IEntityWorld.h"

namespace client {

// Some blows throw it, in a way that the skill knows.
bool Monster::DiesByBlow(bool kick, DeathParams& death) const {
    // Every refusal comes before the first write, so when this returns false the caller's death
    // record is unchanged.
    const SkillRecord* last = LastSkillUseOnMe();
    if (!last || !typeconfig() || typeconfig()->cankickout != 1) return false;
    const skillaction* action = SkillModel::GetSkillAction(last->actionID);
    if (!action || action->deadBehavior.size() == 0) return false;
    const SharedList<int>& how = action->deadBehavior;  // behaviour, distance, kind
    death.SkillID = action->id;
    death.skillBehaviorID = how[0];
    // Short lists leave the remaining fields as the caller set them. With {7, 300, 1} and kick
    // set, the behaviour is 7, the distance 300 and the kind 1; without kick the distance is not
    // copied, though behaviour and kind still are.
    if (kick && how.size() >= 2) death.KickDis = how[1];
    if (how.size() >= 3) death.KickType = how[2];
    return true;
}

// A death by skill needs both IDs that DiesByBlow fills in: SkillID selects this path, and
// skillBehaviorID names the graph. The ordinary path only adds the removal delay, and only when it
// is positive and isBaiShi is not set.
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

std::optional<Vec3> DeadCommand::KickTarget() const {
    const Creature& creature = *m_Creature;
    Creature* killer = nullptr;
    // The order matters: the world must exist before it is asked, and killer may be used below
    // only because FindEntity succeeded.
    if (death_.KickDis < 1 || !creature.entityWorld() || !creature.entityWorld()->FindEntity(death_.killer, killer))
        return std::nullopt;
    const Vec3 place = creature.GetPosition3D(), from = killer->GetPosition3D();
    const float length = float(death_.KickDis) * 0.01f * (100 - creature.BodySpeedWeight) / 100;
    // Too close to the killer there is no throw, even for KickType 0, which would not need the
    // direction between the two.
    if (Distance(place, from) <= 0.1f || length <= 0.1f) return std::nullopt;
    const Vec3 away = Vec3(place.x - from.x, 0, place.z - from.z).normalized();
    // Kind 0 throws along the killer's facing, any other kind straight away from him. The landing
    // point keeps the height at which the dying creature stands.
    const Vec3 direction = death_.KickType == 0 ? killer->GetForward() : away;
    return Vec3(place.x + direction.x * length, place.y, place.z + direction.z * length);
}

}  // namespace client
