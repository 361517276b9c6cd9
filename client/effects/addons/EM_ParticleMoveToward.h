// Particles that fly to a position, such as experience points to the player.
#pragma once

#include "client/effects/addons/EM_Motion.h"
#include "engine/core/Log.h"
#include "engine/core/SavedEvent.h"
#include "engine/math/Curve.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

// Pulls particles towards a position and reports how many have arrived.
class EM_ParticleMoveToward : public EM_MotionBehaviour {
public:
    enum class PositionMode { World = 0, Local = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(PositionMode, World, Local)
    enum class Mode { MoveToward = 0, Velocity = 1, Lerp = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(Mode, MoveToward, Velocity, Lerp)
    enum class LifetimeModifier { None = 0, Distance = 1, DistanceCurve = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(LifetimeModifier, None, Distance, DistanceCurve)

    SavedEvent m_OnArriveEvent;    // its argument is the number of particles that arrived in this frame
    Ref<ParticleSystem> m_System;  // null: the particle system of this object
    Vec3 m_MoveTargetPos;          // zero: this object
    PositionMode m_PositionMode = PositionMode::World;
    Ref<Transform> m_MoveTargetTransform;
    Mode m_MoveMode = Mode::MoveToward;
    LifetimeModifier m_LifetimeModifier = LifetimeModifier::None;
    float m_LifetimeDistance = 0.1f, m_Drift = 0.01f, m_DelayedMoveTime = 0, m_MoveLerpTime = 1, m_ScaleLerpTime = 3;
    AnimationCurve m_LifetimeDistanceAnimationCurve;
    bool m_IsScale = true;

    void LogOnArriveEventHitCount(int hitCount) { LogInfo("Hit Count {}", hitCount); }
    void OnEnable() override { m_Time = scaleLerp = moveLerp = 0; }
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(EM_ParticleMoveToward, (EM_MotionBehaviour),
                         (m_OnArriveEvent, m_System, m_MoveTargetPos, m_PositionMode, m_MoveTargetTransform, m_MoveMode,
                          m_LifetimeModifier, m_LifetimeDistance, m_Drift, m_DelayedMoveTime, m_MoveLerpTime,
                          m_ScaleLerpTime, m_LifetimeDistanceAnimationCurve, m_IsScale, LogOnArriveEventHitCount),
                         (), ())

private:
    bool Arrives(Particle& particle, float away, float frame) const;
    void Move(Particle& particle, const Vec3& target) const;
    float m_Time = 0, scaleLerp = 0, moveLerp = 0;
    std::vector<Particle> m_Particles;  // a member, so that its memory is reused
};

}  // namespace client
