// Implements the throw: the rise, the fall, and throwing a creature again while it is in the air.
#include "client/steps/DOCreatureFlow.h"

#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/world/EntityLookup.h"
#include "client/scene/ground/GridMap.h"
#include "engine/core/Time.h"

namespace client {

const float DOCreatureFlow::m_MaxJumpHeight = 5;

// Returns the height of the ground. The creature's own function can't be used, because it returns the creature's height
// while the creature is kept off the ground.
float DOCreatureFlow::GroundBelow(const Creature* creature, const Vec3& place, float otherwise) {
    auto* world = creature ? dynamic_cast<EntityLookup*>(creature->entityWorld()) : nullptr;
    float ground = otherwise;
    if (world && !world->DetectGroundHeight(place.x, place.z, ground)) return otherwise;
    GridMap::Instance().DetectGround(place.x, place.z, ground);
    return ground;
}
float DOCreatureFlow::GroundHeight() const {
    return GroundBelow(GetComponent<Creature>(), transform().position(), m_Floor);
}
void DOCreatureFlow::RunAnimator(int id) {
    auto* creature = GetComponent<Creature>();
    if (creature && id >= 0) creature->RunAnimator(id, false, 1);
}

// Starts the landing animation. A creature that has died in the air keeps the pose of its death instead, since the
// landing ends upright. A creature that is thrown by its own death lands as that death wants it.
void DOCreatureFlow::Land() {
    auto* creature = GetComponent<Creature>();
    // pets never count as dead
    const bool isDying = creature && (creature->IsDead() || creature->m_IsDeadCommandRunning);
    if (creature && creature->IsWalking()) return creature->RunWalkAnimator();  // ordered to go on meanwhile
    if (!isDying || isThrownByDeath_) RunAnimator(m_Toss.landAnimationID);
}

void DOCreatureFlow::StartTween(const Toss& toss) {
    if (!m_JumpTween) m_Floor = transform().position().y;
    m_JumpTween.Kill();
    m_Toss = toss;
    m_Height = std::max(transform().position().y - GroundHeight(), 0.0f);
    m_IsFlowing = true;
    m_IsDownward = false;
    auto* creature = GetComponent<Creature>();
    // The last hit may throw a creature that has no health left, before the server reports its death.
    isThrownByDeath_ = creature && creature->m_IsDeadCommandRunning;
    if (creature) creature->SetOnGround(false, OffGroundReason::Toss);

    float top = m_Height + toss.jumpHeight, rise = toss.jumpTime * toss.upTimePercent;
    if (top > m_MaxJumpHeight) {
        if (rise > 0) rise = std::max(rise - (top - m_MaxJumpHeight) * (toss.jumpHeight / rise), 0.0f);
        top = m_MaxJumpHeight;
    }
    if (rise > 0)
        m_JumpTween = Tweens::To(m_Height, top, rise, *this).SetEase(toss.upEase);
    else
        m_JumpTween = Tweens::DelayedCall(0.1f, [] {});
    m_JumpTween.OnComplete([self = Ref(this)] {
        if (self) self->Downward();
    });
    RunAnimator(toss.flowAnimationID);
}

void DOCreatureFlow::Downward() {
    LogInfo("Downward jump {} {}", Time::unscaledTime(), m_Toss.jumpTime);
    m_IsDownward = true;
    m_JumpTween = Tweens::To(m_Height, 0, m_Toss.jumpTime * (1 - m_Toss.upTimePercent), *this)
                      .SetEase(m_Toss.downEase)
                      .OnComplete([self = Ref(this)] {
                          if (!self) return;
                          // The creature may have fallen past `landingY` within one frame. Then LateUpdate hasn't
                          // started the landing animation.
                          const bool lands = self->m_IsDownward && self->m_Toss.landingY > 0;
                          self->Stop();
                          if (lands) self->Land();
                      });
}

void DOCreatureFlow::LateUpdate() {
    if (!m_JumpTween) return;
    const Vec3 place = transform().position();
    transform().SetPosition({place.x, GroundHeight() + m_Height, place.z});
    if (!m_IsDownward || m_Height >= m_Toss.landingY) return;
    m_IsDownward = m_IsFlowing = false;
    Land();
}

void DOCreatureFlow::Stop() {
    if (!m_JumpTween && !m_IsFlowing) return;
    m_JumpTween.Kill();
    m_Height = 0;
    m_IsFlowing = m_IsDownward = false;
    const Vec3 place = transform().position();
    transform().SetPosition({place.x, GroundHeight(), place.z});
    if (auto* creature = GetComponent<Creature>()) creature->SetOnGround(true, OffGroundReason::Toss);
    LogInfo("end jump {} {}", Time::unscaledTime(), m_Toss.jumpTime);
}

}  // namespace client
