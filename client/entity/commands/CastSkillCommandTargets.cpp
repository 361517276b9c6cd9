// Targets of casts decided by this client: choosing the target, facing it, and finding the creatures that are hit.
#include "client/entity/commands/CastSkillCommand.h"
#include "client/entity/skills/SkillUsage.h"
#include "client/entity/world/IEntityWorld.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

void CastSkillCommand::PrepareHere() {
    DoRedirectTarget();
    DoParseConfig();
    DoCollideBySkill();
    DoParseNextSkill();
}

Creature* CastSkillCommand::Target() const {
    Creature* target = nullptr;
    IEntityWorld* world = m_Creature->entityWorld();
    if (m_TargetHandle != 0 && world) world->FindEntity(m_TargetHandle, target);
    return target;
}

void CastSkillCommand::DoRedirectTarget() {
    Creature& creature = *m_Creature;
    auto keepFacing = [&] { creature.SetTargetDir_Impl(creature.TargetDir()); };
    const bool isMove = m_SkillConfig && m_SkillConfig->moveDis >= 1;
    const bool isJump = m_SkillAction && m_SkillAction->resultType == int(eSkillResultType::jumpFront);
    m_NeedRetarget = false;
    if ((isMove && m_SkillConfig->moveType == 0) || isJump) return keepFacing();
    if (m_TargetPosition.x > 0) return void(creature.FaceToXZNow(m_TargetPosition.x, m_TargetPosition.y));
    if (m_TargetHandle == 0) {
        m_NeedRetarget = m_SkillConfig && m_SkillConfig->needTarget != 0;
        return keepFacing();
    }
    if (isMove && !m_SkillConfig->isHarmSkill) return keepFacing();
    if (creature.FaceToEntityNow(m_TargetHandle)) return;
    m_TargetHandle = 0;
    m_NeedRetarget = true;
    keepFacing();
}

void CastSkillCommand::DoParseConfig() {
    if (!m_SkillConfig) return;
    castPos = m_Creature->GetPosition3D();
    if (m_NeedRetarget) FindTarget();
    m_BehaviorTimeStart = Time::exactUnscaledTime();
    SetBehaviorTime();
    m_IsMoving = false;
    DoParseMoveConfig();
    m_ChannelType = m_SkillConfig->GetChannelTime(m_SkillLevel, m_ChannelBuffID, m_ChannelDuration);
}

void CastSkillCommand::DoParseNextSkill() {
    if (!m_SkillConfig) return;
    float delay = 0;
    m_SkillConfig->ParseNextSkill(m_SkillLevel, m_NextSkillID, delay);
    if (m_NextSkillID > 0) m_NextSkillDueTime = Time::exactUnscaledTime() + delay;
}

// ---- finding hit creatures

// Finds the creatures in the collider that the skill can hit, and adds them to m_Targets.
void CastSkillCommand::Collide(ColliderType type, CollideSort sort) {
    bool includeSelf = false;
    CollideFilterCondition filter = SkillCondition::GetCollideFilterCondition(*m_Creature, *m_SkillConfig, includeSelf);
    m_Creature->actorEasyCollider2D().DoCollide(type, filter, sort, m_Targets, filter.targetMax);
    if (type == ColliderType::eCircle && sort == CollideSort::Distance) FaceToFirstTarget();
    const bool isListed = std::any_of(m_Targets.begin(), m_Targets.end(),
                                      [&](const CollideInfo& hit) { return hit.entity == m_Creature.get(); });
    if (includeSelf && !isListed) m_Targets.push_back({m_Creature.get(), 0, 0});
}

// Turns to the nearest creature found and makes it the target, unless the caster has one already. Then clears the list
// of creatures found. Used by skills that search for a single target instead of hitting everybody in an area.
void CastSkillCommand::FaceToFirstTarget() {
    if (m_Targets.empty()) return;
    Creature& first = *m_Targets.front().entity;
    m_Targets.clear();
    if (m_Creature->CurrentTarget()) return;
    m_TargetHandle = first.handle();
    m_Creature->FaceToEntityNow(m_TargetHandle);
    m_Creature->SetCurrentTarget(&first, true);
}

void CastSkillCommand::FindTarget() {
    if (!m_SkillAction) return;
    const int center = m_SkillAction->rangeCenter, range = m_SkillAction->rangeType;
    const bool isArea = range >= skillaction::rectangle && range <= skillaction::circle;
    if (center == skillaction::position ||
        (center != skillaction::target && center != skillaction::targetPosition && !isArea))
        return;
    m_Creature->actorEasyCollider2D().SetCircleCollider(castPos, m_SkillAction->castAndAffectDistance());
    Collide(ColliderType::eCircle, CollideSort::Distance);
}

void CastSkillCommand::DoCollideBySkill() {
    if (!m_SkillAction) return;
    Vec3 base = castPos;
    const Creature* target = Target();
    switch (m_SkillAction->rangeCenter) {
        case skillaction::target:
        case skillaction::position:
            if (target) base = target->GetPosition3D();
            DoCollideSelf(base);
            if (m_SkillAction->rangeCenter == skillaction::position && m_TargetHandle == 0)
                m_TargetPosition = base.xz();
            break;
        case skillaction::self:
            base = Ahead(base);
            m_TargetPosition = base.xz();
            DoCollideSelf(base);
            break;
        case skillaction::targetPosition:
        case skillaction::selfPosition:
            if (target) m_TargetPosition = target->GetPosition2D();
            break;
        default:
            return;
    }
    ShowAlarmRegion(base);
}

void CastSkillCommand::DoCollideSelf(const Vec3& basePos) {
    ActorEasyCollider2D& search = m_Creature->actorEasyCollider2D();
    const SharedList<int>& sizes = m_SkillAction->RangeParam;
    const int range = m_SkillAction->rangeType;
    if ((range == skillaction::rectangle || range == skillaction::fan) && sizes.size() < 2)
        return LogError("skill action {} has no size", m_SkillAction->id);
    switch (range) {
        case skillaction::single:
            search.SetCircleCollider(basePos, m_SkillAction->castAndAffectDistance());
            return Collide(ColliderType::eCircle, CollideSort::Distance);
        case skillaction::circle:
            search.SetCircleCollider(basePos, m_SkillAction->castAndAffectDistance());
            return Collide(ColliderType::eCircle, CollideSort::SwitchPriority);
        case skillaction::rectangle:  // `sizes` contains width and length, as for the warning area
            search.SetRectangleForward(basePos, float(sizes[0]) * EntityDefines::CMETER_TO_METER,
                                       float(sizes[1]) * EntityDefines::CMETER_TO_METER);
            return Collide(ColliderType::eRect, CollideSort::SwitchPriority);
        case skillaction::fan:
            search.SetFanColliderForward(basePos, float(sizes[0]) * EntityDefines::CMETER_TO_METER, float(sizes[1]));
            return Collide(ColliderType::eFan, CollideSort::SwitchPriority);
        case int(eSkillConfigRangeType::RANGE_TYPE_TARGET_POS):
            if (const Creature* target = Target()) m_TargetPosition = target->GetPosition2D();
            return;
    }
}

}  // namespace client
