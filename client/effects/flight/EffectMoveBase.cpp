/*
 * Provides the start, the target and the end of a movement for the derived classes. A run takes
 * m_Step out of eNone and Stop puts it back; EndOfAction does nothing in eNone, so a second report
 * of the same end has no effect. If the effect is disabled before its movement has ended,
 * DisableGameComponent reports the end instead.
 */
#include "client/effects/flight/EffectMoveBase.h"

#include "client/effects/flight/EffectMoveLineRenderer.h"
#include "client/effects/flight/EffectMoves.h"
#include "engine/tween/Tween.h"

namespace client {

EffectMoveBase* EffectMoveBase::AddTo(SceneObject& effect, EffectMoveType type) {
    using enum EffectMoveType;
    switch (type) {
        case eEffectMoveAttach:
            return &effect.AddComponent<EffectMoveAttach>();
        case eEffectMovePath:
            return &effect.AddComponent<EffectMovePath>();
        case eEffectMovePathAttach:
            return &effect.AddComponent<EffectMovePathAttach>();
        case eEffectMoveLineRenderer:
            return &effect.AddComponent<EffectMoveLineRenderer>();
        default:
            return nullptr;
    }
}

void EffectMoveBase::AwakeGameComponent() {
    m_Owner = GetComponent<EffectObjectBase>();
}

void EffectMoveBase::DisableGameComponent() {
    // Stopping first means that a call of EndOfAction from within the callback below does nothing.
    Stop();
    m_Target = nullptr;
    onCollision = nullptr;
    // If this callback is still set, the movement ended early.
    if (const EndOfActionCallback waiting = std::exchange(onTimeout, nullptr)) waiting(transform().position());
}

void EffectMoveBase::KillTweens() {
    Tweens::KillAll({.target = &transform()});
}

void EffectMoveBase::RunInit() {
    m_Step = MoveStep::eTween;
    SetEnabled(true);
    KillTweens();
}

void EffectMoveBase::Stop() {
    m_Step = MoveStep::eNone;
    // Tweens are stopped here and not in OnDisable, because an effect that is hidden and shown again must keep moving.
    KillTweens();
    SetEnabled(false);
}

void EffectMoveBase::EndOfAction(const Vec3& pos, bool timeout) {
    if (m_Step == MoveStep::eNone) return;
    Stop();
    // The callback may destroy the effect, which clears our callbacks.
    const EndOfActionCallback callback = timeout ? onTimeout : onCollision;
    // Both are cleared before the call. If the callback disables the effect, no onTimeout is left
    // to be called as well, and callbacks that it sets for a new run are kept.
    onTimeout = onCollision = nullptr;
    if (callback)
        callback(pos);
    else if (m_Owner)
        m_Owner->DestroyEffect();
}

IGameEntityPtr* EffectMoveBase::Target() const {
    // A creature that doesn't implement IWeakPtr counts as existing for as long as it is held
    // here.
    auto* life = dynamic_cast<IWeakPtr*>(m_Target.get());
    return !m_Target || (life && !life->IsVaild()) ? nullptr : m_Target.get();
}

void EffectMoveBase::SetTracing(const std::shared_ptr<IGameEntityPtr>& t) {
    // The new creature is stored first so that Target can check it. If it is null or gone, the
    // former one is put back, so passing null doesn't clear the target.
    const std::shared_ptr<IGameEntityPtr> before = std::exchange(m_Target, t);
    if (!Target())
        m_Target = before;
    else if (t->hasEntityCollider3D())
        m_TracePosition = t->hitMassCenter();
}

void EffectMoveBase::Accept(const EffectBallisticsConfig& config, int index) {
    // Only the address is kept, so the configuration must outlive the movement.
    m_Config = &config;
    IsRotated = config.Path(index).IsRotated;
}

}  // namespace client
