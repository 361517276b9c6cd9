// Who strikes at a big monster from too near is pushed back out of it: from which, and how far.
#include "client/action/command/CastSkillCommand.h"
#include "client/action/command/SkillDash.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/tables/SharedTable.h"

namespace client {

static bool IsPushedAwayFrom(const Creature& target) {
    const std::vector<int>& kinds = CommandDefines::pushBackTargetEntitytTypes;
    return std::find(kinds.begin(), kinds.end(), target.entityType()) != kinds.end();
}

void CastSkillCommand::PushBackWhenCloseToTarget() {
    const Creature* target = Target();
    // A distance of 0 in the skill's settings turns the push off for that skill.
    if (!CommandDefines::enablePushBackWhenCloseToTarget || !target || m_SkillConfig->pushBackWhenCloseToMonster == 0 ||
        !IsPushedAwayFrom(*target))
        return;
    // Monsters need a type row that allows the push; a missing config or row means none. Other
    // listed kinds skip this test.
    if (target->IsEntityOf(TYPE_MONSTER)) {
        const monsterconfig* monster = target->monsterConfig();
        const monstertype* type = monster ? FindRow<monstertype>(monster->monsterType) : nullptr;
        if (!type || !type->canPushPlayerWithPlayerSkill) return;
    }
    const Vec3 pos = m_Creature->GetPosition3D(), other = target->GetPosition3D();
    const float distance = Distance(pos.xz(), other.xz());
    const float reach =
        std::max(m_Creature->averageAttackRange() * CommandDefines::pushBackAverageAttackRangeScale, 1.0f);
    // How deep the attacker stands inside the target's radius plus his own reach, measured flat.
    // Radius 2, reach 1.5 and distance 3 give 0.5; farther out it turns negative and the next line
    // stops.
    const float overlap = target->m_RadiusForSkillCollision + reach - distance;
    if (overlap < shortestSkillMove) return;
    // On exactly the same spot there is no direction between the two, so he is pushed backwards
    // from his own facing.
    const Vec3 away =
        distance > 0 ? DirectionTo({other.x, 0, other.z}, {pos.x, 0, pos.z}) : m_Creature->GetForward() * -1.0f;
    const float most = float(m_SkillConfig->pushBackWhenCloseToMonster) * EntityDefines::CMETER_TO_METER;
    // The skill's limit caps the push: an overlap of 0.5 with a limit of 0.3 moves him 0.3.
    DoParseMoveSkill(away, std::min(most, overlap), ePassActor);
}

}  // namespace client
