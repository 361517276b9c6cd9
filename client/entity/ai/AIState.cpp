/*
 * Implements what AI states share: timing, script hooks, finding enemies, choosing a skill and
 * approaching a target. The state machine calls Update, which limits the rate, asks the script
 * hook and then runs SelfUpdate of the concrete state. Helpers work on the creature and the
 * machine that SetOwner stored, so they need an owner first. Searches share m_Targets, and each
 * new one clears the results of the last.
 */
#include "client/entity/ai/AIState.h"

#include "client/entity/ai/AIStateManager.h"
#include "client/entity/ai/AIStateManagerGroup.h"
#include "client/entity/ai/PetAIParams.h"
#include "client/entity/casts/SkillCondition.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

// A hook that is missing or throws yields the default of its result type. For onPreUpdate that is
// false, so a broken hook doesn't block the state's update.
template <class Hook>
static auto CallHook(const Hook& hook, const std::string& state) {
    using Answer = decltype(hook());
    try {
        if (const Hook held = hook) return held();  // copied, since the call may replace the hook
    } catch (const std::exception& e) {
        LogException(e, "a hook of AI state " + state);
    }
    return Answer();
}

// The machine calls this when the state is added and again in InitAI, which renews m_Creature when
// the machine gets another creature.
void AIState::SetOwner(AIStateManager& manager, const std::string& name) {
    m_Name = name;
    m_FSM = &manager;
    m_Creature = manager.creature();
}

void AIState::Enter(AIState*, const AIArgs&) {
    ResetTick();
    m_ApproachEnemyTime = Time::realTime();
    CallHook(eventObject.onEnter, m_Name);
}

void AIState::Leave(AIState*) {
    CallHook(eventObject.onLeave, m_Name);
}

void AIState::ResetTick() {
    // The lowest double makes the elapsed time exceed any finite interval.
    m_LastUpdateTimeStamp = std::numeric_limits<double>::lowest();
}

bool AIState::IsNextTick() {
    const double now = Time::realTime();
    if (now - m_LastUpdateTimeStamp <= m_NextTickInterval) return false;
    // Counts from the actual time, so lateness isn't made up. With an interval of 0.2, a tick at
    // 10.0 and the next at 10.25, the one after comes later than 10.45.
    m_LastUpdateTimeStamp = now;
    return true;
}

void AIState::Update() {
    // The order matters: the hook is asked once per tick, and a tick it rejects is used up. The
    // hook may also have changed the state, so the machine is asked again before acting.
    if (IsNextTick() && !CallHook(eventObject.onPreUpdate, m_Name) && m_FSM->CurrentState() == this) SelfUpdate();
}

void AIState::SetTags(std::initializer_list<int> tags) {
    m_AITags = 0;
    // Each tag is a bit number from 0 to 31. Tags 0 and 3 give 1 + 8 = 9, replacing any earlier
    // set.
    for (int tag : tags) m_AITags |= 1u << tag;
}

bool AIState::ChangeState(std::string_view name, const AIArgs& args) {
    return m_FSM->CurrentState() == this && m_FSM->ChangeState(name, args);
}
void AIState::ErrorLeaveState() {
    if (m_FSM->CurrentState() == this) m_FSM->ErrorLeaveState();
}

// ---- enemies

bool AIState::CollectEnemies(const Vec3& center, float radius, CollideSort sort) {
    m_Targets.clear();
    const int camps = EntityDefines::GetEntityEnemyCamp(m_Creature->campValue());
    if (camps == 0) return false;
    ActorEasyCollider2D& search = m_Creature->actorEasyCollider2D();
    search.SetCircleCollider(center, radius);
    CollideFilterCondition filter = SkillCondition::GetCollideFilterCondition(*m_Creature, camps, true, true, 0, -1);
    search.DoCollide(ColliderType::eCircle, filter, sort, m_Targets, -1);
    return true;
}

bool AIState::AwareEnemyInRange() {
    if (!CollectEnemies(m_Creature->GetPosition3D(), m_FSM->AverageAwareRange, CollideSort::None)) return false;
    // The machine's group may rearrange the hits by preference, so this has to precede the loop,
    // which takes the first attackable one. If none is, the present target stays.
    m_FSM->GetPreferedTarget(m_Targets);
    for (const CollideInfo& hit : m_Targets) {
        if (!m_Creature->IsAttackable(*hit.entity)) continue;
        m_Creature->SetCurrentTarget(hit.entity, true);
        return true;
    }
    return false;
}

bool AIState::AwareEnemyAroundRadius(const CreaturePtr& who, float radius) {
    auto* center = static_cast<Creature*>(who.rawObject());
    if (!center || !CollectEnemies(center->GetPosition3D(), radius, CollideSort::Distance)) return false;
    Creature* found = center;
    for (const CollideInfo& hit : m_Targets) {
        if (hit.entity == center || !m_Creature->IsAttackable(*hit.entity)) continue;
        found = hit.entity;
        break;
    }
    m_Creature->SetCurrentTarget(found, true);
    // Reads the target back, so the result reflects what the creature really holds.
    return m_Creature->CurrentTarget() != nullptr;
}

// ---- skills

bool AIState::ChooseAttackSkill() {
    const PetAIParams& params = PetAIParams::Of(*m_Creature);
    if (auto skill = m_Creature->skills().GetUsableSkillByTags(params.attack_habit, params.selectSkillRandomly, true)) {
        m_Creature->skills().SetUsableSkill(skill);
        return true;
    }
    const std::shared_ptr<SkillUsage> attack = m_Creature->skills().FindUsableAttack();
    if (attack)
        m_Creature->skills().SetUsableAttack(attack);
    else
        m_Creature->skills().SetUsableSkill(nullptr);
    return attack != nullptr;
}

bool AIState::IsInCastRange(const Creature& target) const {
    float distance = 0;
    return m_Creature->skills().IsInCastRange(target.GetPosition3D(), target.m_RadiusForSkillCollision, distance);
}

// ---- approaching the target

bool AIState::LockTargetForAttackPortPosition(const Creature& target, Vec3& pos) const {
    pos = target.GetPosition3D();
    if (MapHelper::SampleCanMove(pos, 1)) return true;
    // Copied because pos is also passed on to receive the result.
    const Vec3 wanted = pos;
    return PhysicsUtil::IsTwoPointConnected(m_Creature->GetPosition3D(), wanted, pos, PhysicsUtil::sValidDistance2Edge,
                                            PhysicsUtil::sMinDistance2Edge);
}

bool AIState::IsInAffectRange(const Vec3& pos, float affectRange, float radius) const {
    // The target's radius extends the range: with a range of 3 and a radius of 0.5, distances
    // below 3.5 count.
    return Distance(m_Creature->GetPosition3D(), pos) < affectRange + radius;
}

void AIState::WalkToTarget(const Creature& target) {
    Vec3 place;
    if (LockTargetForAttackPortPosition(target, place)) m_Creature->CommandWalk(place, 1);
}

void AIState::ApproachEnemy(float affectRange, float MOVE_TICK_INTERVAL) {
    if (!m_Creature->CanWalk()) return;
    const Creature* target = m_Creature->CurrentTarget();
    const bool isLost = !target || target->IsDead();
    // A range of 0 or less turns off stopping by distance. A lost target stops the creature and
    // starts a new search.
    if (isLost ||
        (affectRange > 0 && IsInAffectRange(target->GetPosition3D(), affectRange, target->m_RadiusForSkillCollision))) {
        if (m_Creature->IsMoving()) m_Creature->StopMove(true, true);
        if (isLost) AwareEnemyInRange();
        return;
    }
    const double now = Time::realTime();
    // Enter sets this time too, so the first walk waits a full interval after entering.
    if (now - m_ApproachEnemyTime <= MOVE_TICK_INTERVAL) return;
    m_ApproachEnemyTime = now;
    WalkToTarget(*target);
}

// ---- final states

void AIStateEnd::Enter(AIState* oldstate, const AIArgs& args) {
    AIState::Enter(oldstate, args);
    m_Creature->skills().SetUsableSkill(nullptr);
}
void AIStateEnd::SelfUpdate() {
    // Asked again at each tick until the creature is free.
    if (EntityDefines::CanAcceptNewCommand(*m_Creature)) ChangeState(AIDefines::state_idle);
}

}  // namespace client
