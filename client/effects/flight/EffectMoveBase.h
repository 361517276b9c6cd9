// Moves an effect. The derived classes fly along a path to a position or a creature, stay with a creature, fly straight
// ahead, or draw a beam between two creatures (EffectMoves.h, EffectMoveLineRenderer.h).
//
//     EffectMoveBase* move = EffectMoveCreator::Create(*arrow, "arrow", bow, there, archer, wolf, 0, 1, 12);
//     move->onCollision = [](const Vec3& where) { Hit(where); };
//     move->Run();
//
// A movement ends once, with one of two callbacks: onCollision when it reaches the creature that it homes in on, or
// that creature's last position; onTimeout when it reaches the end of its path, when the creature that it stays with is
// gone, or when its effect ends early. Without a callback, the end of the movement destroys the effect.
#pragma once

#include "client/common/components/Preload.h"
#include "client/effects/flight/EffectBallistics.h"
#include "client/effects/play/EffectObjectBase.h"

namespace client {

class EffectMoveBase : public GameComponent {
public:
    using EndOfActionCallback = std::function<void(const Vec3& pos)>;
    enum class MoveStep { eNone = 0, eTween = 1, eTrace = 2 };

    float Speed = 1;  // metres per second
    bool IsRotated = false;
    EndOfActionCallback onCollision, onTimeout;

    // Adds the component for this kind of movement to an effect. Returns null for kinds that can't be added at run
    // time.
    static EffectMoveBase* AddTo(SceneObject& effect, EffectMoveType type);

    virtual EffectMoveType ActionType() const { return EffectMoveType::eEffectMoveBase; }
    virtual bool IsTracing() const { return false; }
    virtual bool HasCollisionEvent() const { return IsTracing(); }
    bool HasTimeoutEvent() const { return true; }

    virtual void SetTracing(const std::shared_ptr<IGameEntityPtr>& t);
    virtual void SetPositions(const Vec3& StartPoint, const Vec3& EndPoint) {}
    virtual void Accept(const EffectBallisticsConfig& config, int index);
    virtual void Run() { RunInit(); }
    virtual void Stop();

    void AwakeGameComponent() override;
    void DisableGameComponent() override;
    void OnDestroy() override { KillTweens(); }

    BOOST_DESCRIBE_CLASS(EffectMoveBase, (GameComponent), (Speed, IsRotated), (), ())

protected:
    void RunInit();
    void KillTweens();
    void EndOfAction(const Vec3& pos, bool timeout);
    // Returns the creature that the effect follows; null if there is none or it no longer exists.
    IGameEntityPtr* Target() const;
    bool hasTarget() const { return bool(m_Target); }

    const EffectBallisticsConfig* m_Config = nullptr;
    std::shared_ptr<IGameEntityPtr> m_Target;
    MoveStep m_Step = MoveStep::eNone;
    Vec3 m_TracePosition;  // last known centre of the creature that the effect follows
    Ref<EffectObjectBase> m_Owner;
};

}  // namespace client
