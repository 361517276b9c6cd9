// Movement of the caster by a skill: a dash at the enemy, a step with the attack, a leap back. A caster who stands too
// near to a large monster is pushed back. The destination is computed before the server is notified of the cast.
#include "client/entity/commands/CastSkillCommand.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/world/EntityPhysicsExtend.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/config/SceneDefault.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/GridMap.h"
#include "client/tables/SharedTable.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/physics/Physics.h"

namespace client {
namespace {

// What a skill can move its caster through, as configured in its row.
enum eSkillMovePass {
    ePassNone = 0,
    ePassActorButTarget = 1,
    ePassActor = 2,
    ePassTerrain = 3,
    ePassActorButTargetIsPlayer = 4
};
constexpr float shortestSkillMove = 0.05f;  // metres; shorter moves are ignored

Vec3 DirectionTo(const Vec3& from, const Vec3& to) {
    return Distance(from, to) > 0.00001f ? (to - from).normalized() : Vec3::zero;
}

}  // namespace

// ---- movement configured in the skill's row

void CastSkillCommand::DoParseMoveConfig() {
    const int moveType = m_SkillConfig->moveType;
    const float distance = float(m_SkillConfig->moveDis) * EntityDefines::CMETER_TO_METER;
    if (distance == 0) return PushBackWhenCloseToTarget();
    if (moveType == 1 || moveType == 2)
        if (const Creature* target = Target())
            return DoParseMoveSkill(DirectionTo(castPos, target->GetPosition3D()), distance, m_SkillConfig->movePass);
    if (moveType == 2)
        return LogWarning(
            "{}", CSTRING::GET_CN(m_TargetHandle == 0 ? BuiltInText::DashNeedsTarget : BuiltInText::DashLostTarget));
    DoParseMoveSkill(m_Creature->GetForward(), distance, m_SkillConfig->movePass);
}

void CastSkillCommand::DoParseMoveSkill(const Vec3& direction, float distance, int movePass) {
    const std::optional<Vec2> end =
        distance < 0 ? WayOf(direction * -1.0f, -distance, movePass) : WayOf(direction, distance, movePass);
    m_IsMoving = end.has_value();
    if (!end) return;
    m_MovePosition = *end;
    if (m_SkillConfig->moveOpp != 1) return;
    // The skill's area lies around the destination of the move.
    castPos = {end->x, m_Creature->GetPosition3D().y, end->y};
    m_Creature->DetectGround(castPos.x, castPos.z, castPos.y);
}

// If the skill is still moving the caster, puts the caster at the destination at once. Also called when the cast is
// interrupted.
void CastSkillCommand::PlaceAtMoveTarget() {
    if (m_IsMoving) m_Creature->SetLocationXZ(m_MovePosition.x, m_MovePosition.y);
}

// ---- path

// Returns where a move through the air ends, or an empty value if the caster can't land. Walls stop the caster, who can
// land only on walkable ground of a similar height.
static std::optional<Vec2> PassTerrain(const Vec3& pos, const Vec3& forward, float distance) {
    Vec3 end = pos + forward * distance;
    RaycastHit wall;
    if (Physics::Raycast({pos, forward}, distance, wall, 1 << SceneDefault::LAYER_WALL)) {
        end = wall.point;
        distance = Distance(pos, end);
    }
    auto canLand = [&](const Vec3& place) {
        float here = pos.y, there = pos.y;
        GridMap::Instance().DetectGround(pos.x, pos.z, here);
        GridMap::Instance().DetectGround(place.x, place.z, there);
        return std::abs(there - here) <= OptionInterface::Skill_ShiftMoveHeight && MapHelper::CanMove(place.x, place.z);
    };
    // Shortens the dash by one metre at a time until the caster can land at its end.
    for (float left = distance;; left -= 1) {
        if (canLand(end)) return end.xz();
        if (left <= 1) return std::nullopt;
        end -= forward;
    }
}

namespace {

enum class StoppedBy { Nobody, Anybody, Target, WhoStandsAtTheEnd };

// Returns which creatures stop the caster on the way. A skill that is only stopped by its target is stopped by any
// creature if it is cast without a target.
StoppedBy WhoStops(int movePass, bool isAimed, const Creature* target) {
    if (movePass == ePassNone) return StoppedBy::Anybody;
    if (movePass != ePassActorButTarget && movePass != ePassActorButTargetIsPlayer) return StoppedBy::Nobody;
    if (!isAimed) return StoppedBy::Anybody;
    const bool isPlayer = target && target->IsEntityOf(TYPE_OTHER_PLAYER);
    return movePass == ePassActorButTarget || isPlayer ? StoppedBy::Target : StoppedBy::WhoStandsAtTheEnd;
}

// Returns the end of the path, or a position in front of the creature that stands there; empty if there is no room.
std::optional<Vec2> StopBeside(Creature& creature, const Vec3& direction, Vec3 end) {
    constexpr float gap = 0.25f;
    const Creature* standing = EntityPhysicsExtend::RayCastPosition(creature, end);
    if (!standing) return end.xz();
    const Vec3 pos = creature.GetPosition3D();
    const float room =
        Distance(pos, standing->GetPosition3D()) - creature.collisionRadius() - standing->collisionRadius() - gap;
    return room > 0 && MapHelper::GridPathOnDirection(pos, direction, room, end) ? std::optional(end.xz())
                                                                                 : std::nullopt;
}

}  // namespace

// Returns where a move over the ground ends, or an empty value if there is no room for it.
std::optional<Vec2> CastSkillCommand::WayOf(const Vec3& direction, float distance, int movePass) const {
    Creature& creature = *m_Creature;
    const Vec3 pos = creature.GetPosition3D();
    if (movePass == ePassTerrain) return PassTerrain(pos, direction, distance);
    Vec3 end;
    if (!MapHelper::GridPathOnDirection(pos, direction, distance, end)) return std::nullopt;
    const float way = Distance(pos.xz(), end.xz());
    if (way < shortestSkillMove) return std::nullopt;

    using Others = EntityPhysicsExtend;
    Vec2 stop = end.xz();
    bool isFree = true;
    switch (WhoStops(movePass, m_TargetHandle != 0, Target())) {
        case StoppedBy::Nobody:
            break;
        case StoppedBy::Anybody:
            isFree = Others::CanPassThroughForward(creature, direction, way, stop.x, stop.y);
            break;
        case StoppedBy::Target:
            isFree = Others::CanPassThroughForwardButTarget(creature, m_TargetHandle, direction, way, stop.x, stop.y);
            break;
        case StoppedBy::WhoStandsAtTheEnd:
            return StopBeside(creature, direction, end);
    }
    return isFree ? std::optional(stop) : std::nullopt;
}

// ---- being pushed back from a target

static bool IsPushedAwayFrom(const Creature& target) {
    return Contains(CommandDefines::pushBackTargetEntitytTypes, target.entityType());
}

void CastSkillCommand::PushBackWhenCloseToTarget() {
    const Creature* target = Target();
    if (!CommandDefines::enablePushBackWhenCloseToTarget || !target || m_SkillConfig->pushBackWhenCloseToMonster == 0 ||
        !IsPushedAwayFrom(*target))
        return;
    if (target->IsEntityOf(TYPE_MONSTER)) {
        const monsterconfig* monster = target->monsterConfig();
        const monstertype* type = monster ? FindRow<monstertype>(monster->monsterType) : nullptr;
        if (!type || !type->canPushPlayerWithPlayerSkill) return;
    }
    const Vec3 pos = m_Creature->GetPosition3D(), other = target->GetPosition3D();
    const float distance = Distance(pos.xz(), other.xz());
    const float reach = std::max(
        m_Creature->AskModule(&CreatureSkills::averageAttackRange) * CommandDefines::pushBackAverageAttackRangeScale,
        1.0f);
    const float overlap = target->m_RadiusForSkillCollision + reach - distance;
    if (overlap < shortestSkillMove) return;
    const Vec3 away =
        distance > 0 ? DirectionTo({other.x, 0, other.z}, {pos.x, 0, pos.z}) : m_Creature->GetForward() * -1.0f;
    const float most = float(m_SkillConfig->pushBackWhenCloseToMonster) * EntityDefines::CMETER_TO_METER;
    DoParseMoveSkill(away, std::min(most, overlap), ePassActor);
}

}  // namespace client
