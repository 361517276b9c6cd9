// Moves a creature with a tween instead of its walk command: straight, in jumps, or down into the ground.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "engine/math/Vec.h"
#include "engine/tween/Tween.h"

namespace client {

class TweenModule : public IEntityModule, public IOnDestroyEvent {
public:
    explicit TweenModule(Creature& owner) : m_Owner(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::TweenModule; }
    void OnRecycle() override { EndMoveTween(false); }
    void OnDestroy() override { m_MoveTweener.Kill(); }

    // Move the creature straight to `target`, in jumps, or down by `SinkValue` metres. Speeds are in metres per second.
    // A new tween ends the previous one.
    void StartMoveTween(const Vec3& target, Ease ease, float moveSpeed, bool isOnGround);
    void StartJumpTween(const Vec3& target, float JumpPower, int JumpTimes, Ease ease, float moveSpeed,
                        bool forceGround);
    void StartSink(float SinkValue, Ease ease, float SinkSpeed);
    void EndMoveTween(bool snapToTarget);
    bool HasMoveTween() const { return m_MoveTweener.isActive(); }
    float MoveTweenElapsedDirectionalPercentage() const;  // 0 at the start, 1 at the target; -1 without a tween
    const Vec3& moveTweenTargetPosition() const { return m_MoveTweenTarget; }

private:
    void Begin(Tween tween, bool isOnGround, bool backToGround);
    void StopMoving();

    Creature& m_Owner;
    Tween m_MoveTweener;
    bool m_PlayedWalkBefore = false;
    Vec3 m_MoveTweenTarget;
};

}  // namespace client
