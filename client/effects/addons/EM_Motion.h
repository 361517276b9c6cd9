// Small components of effect templates that move, turn and time their parts. They run while the effect is out of its
// pool.
#pragma once

#include "client/assets/pools/PooledAsset.h"
#include "engine/math/Curve.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/effects/TrailRenderer.h"
#include "engine/tween/Tween.h"

namespace client {

class EM_MotionBehaviour : public Component, public IPooledAssetSpawnPoolEventListener {
public:
    void OnRespawnFromSpawnPool() override { SetEnabled(true); }
    void OnDespawnToSpawnPool() override { SetEnabled(false); }
    BOOST_DESCRIBE_CLASS(EM_MotionBehaviour, (Component), (), (), ())
};

// Stays on the map's camera.
class EM_AttachNodeToMapCamera : public EM_MotionBehaviour {
public:
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(EM_AttachNodeToMapCamera, (EM_MotionBehaviour), (), (), ())
};

class EM_RotateThis : public EM_MotionBehaviour {
public:
    float rotationSpeedX = 0, rotationSpeedY = 0, rotationSpeedZ = 0;  // degrees a second
    void Update() override;
    BOOST_DESCRIBE_CLASS(EM_RotateThis, (EM_MotionBehaviour), (rotationSpeedX, rotationSpeedY, rotationSpeedZ), (), ())
};

// Keeps its heading, however its parent turns.
class EM_RotationLocker : public EM_MotionBehaviour {
public:
    Vec3 LockedAngles;
    void LateUpdate() override { transform().SetRotation(Quat::Euler(LockedAngles)); }
    BOOST_DESCRIBE_CLASS(EM_RotationLocker, (EM_MotionBehaviour), (LockedAngles), (), ())
};

// Switches others on a moment later.
class EM_DelayEnable : public EM_MotionBehaviour {
public:
    float m_DelayEnableWaitDuration = 0;
    std::vector<Ref<Component>> m_BehaviourArray;
    bool m_DisableBehaviourArrayWhenOnDisable = true;
    void OnEnable() override { StartSequence(EnableLater()); }
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(EM_DelayEnable, (EM_MotionBehaviour),
                         (m_DelayEnableWaitDuration, m_BehaviourArray, m_DisableBehaviourArrayWhenOnDisable), (), ())

private:
    Sequence EnableLater();
};

class EM_DelayEnableTrailRenderers : public EM_MotionBehaviour {
public:
    float m_DelayEnableWaitDuration = 0;
    std::vector<Ref<TrailRenderer>> m_TrailRendererArray;
    bool m_DisableBehaviourArrayWhenOnDisable = true;
    void OnEnable() override { StartSequence(EnableLater()); }
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(EM_DelayEnableTrailRenderers, (EM_MotionBehaviour),
                         (m_DelayEnableWaitDuration, m_TrailRendererArray, m_DisableBehaviourArrayWhenOnDisable), (),
                         ())

private:
    Sequence EnableLater();
};

// Trails don't draw a streak when their object jumps.
class EM_TrailRenderersPositionGuard : public EM_MotionBehaviour {
public:
    float m_SafeDistance = 5;
    std::vector<Ref<TrailRenderer>> m_TrailRenderers;
    void Start() override;
    void OnEnable() override;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(EM_TrailRenderersPositionGuard, (EM_MotionBehaviour), (m_SafeDistance, m_TrailRenderers), (),
                         ())

private:
    void Show(bool show);
    std::optional<Vec3> m_CachedPosition;
    bool m_HasStarted = false;
};

// Draws particles to a place; tells how many have arrived.
class EM_ParticleMoveToward : public EM_MotionBehaviour {
public:
    enum class PositionMode { World = 0, Local = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(PositionMode, World, Local)
    enum class Mode { MoveToward = 0, Velocity = 1, Lerp = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(Mode, MoveToward, Velocity, Lerp)
    enum class LifetimeModifier { None = 0, Distance = 1, DistanceCurve = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(LifetimeModifier, None, Distance, DistanceCurve)

    Signal<void(int count)> m_OnArriveEvent;
    Vec3 m_MoveTargetPos;
    PositionMode m_PositionMode = PositionMode::World;
    Ref<Transform> m_MoveTargetTransform;
    Mode m_MoveMode = Mode::MoveToward;
    LifetimeModifier m_LifetimeModifier = LifetimeModifier::None;
    float m_LifetimeDistance = 0.1f, m_Drift = 0.01f, m_DelayedMoveTime = 0, m_MoveLerpTime = 1, m_ScaleLerpTime = 3;
    AnimationCurve m_LifetimeDistanceAnimationCurve;
    bool m_IsScale = true;

    void OnEnable() override { m_Time = scaleLerp = moveLerp = 0; }
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(EM_ParticleMoveToward, (EM_MotionBehaviour),
                         (m_MoveTargetPos, m_PositionMode, m_MoveTargetTransform, m_MoveMode, m_LifetimeModifier,
                          m_LifetimeDistance, m_Drift, m_DelayedMoveTime, m_MoveLerpTime, m_ScaleLerpTime,
                          m_LifetimeDistanceAnimationCurve, m_IsScale),
                         (), ())

private:
    bool Arrives(Particle& particle, float away) const;
    void Move(Particle& particle, const Vec3& target) const;
    float m_Time = 0, scaleLerp = 0, moveLerp = 0;
    std::vector<Particle> m_Particles;  // keeps its room
};

// Shakes the picture's edge.
class EM_ShakeCamera : public EM_MotionBehaviour {
public:
    float StartTime = 1, shakeTime = 1, shakeRange = 5;  // seconds, seconds, thousandths of the picture
    bool shakeOnce = true;
    Ref<Camera> targetCamera;
    void Awake() override { SetEnabled(false); }
    void OnEnable() override;
    void OnDisable() override { End(); }
    void Update() override;
    BOOST_DESCRIBE_CLASS(EM_ShakeCamera, (EM_MotionBehaviour),
                         (StartTime, shakeTime, shakeRange, shakeOnce, targetCamera), (), ())

private:
    void End();
    float time = 0, _time = 0;
    bool end = false;
};

// Shakes the camera itself.
class EM_ShakeCameraDOTween : public EM_MotionBehaviour {
public:
    enum class ShakeMode { Position = 0, Rotation = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(ShakeMode, Position, Rotation)
    Ref<Camera> targetCamera;
    float duration = 1, strength = 3, randomness = 90, delay = 0;
    int vibrato = 10;
    bool fadeOut = true;
    ShakeMode shakeMode = ShakeMode::Position;
    void OnEnable() override;
    void OnDisable() override { std::exchange(m_Tweener, {}).Kill(true); }
    BOOST_DESCRIBE_CLASS(EM_ShakeCameraDOTween, (EM_MotionBehaviour),
                         (targetCamera, duration, strength, randomness, delay, vibrato, fadeOut, shakeMode), (), ())

private:
    Tween m_Tweener;
};

}  // namespace client
