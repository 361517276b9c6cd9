// Carries an effect through the air. The kinds: a path to a point or a creature, glued to a creature, straight on, a
// beam between two (EffectMoves.h, EffectMoveLineRenderer.h).
//
//     EffectMoveBase* move = EffectMoveCreator::Create(*arrow, "arrow", bow, there, archer, wolf, 0, 1, 12);
//     move->onCollision = [](const Vec3& where) { Hit(where); };
//     move->Run();
//
// It ends once: at the creature it homes on (collision), or at the end of its way, without its creature or with its
// effect (time-out). Who sets neither leaves it to the flight to end the effect.
#pragma once

#include "client/common/components/Preload.h"
#include "client/effects/flight/EffectBallistics.h"
#include "client/effects/play/EffectObjectBase.h"

namespace client {

class EffectMoveBase : public GameComponent {
public:
    using EndOfActionCallback = std::function<void(const Vec3& pos)>;
    enum class MoveStep { eNone = 0, eTween = 1, eTrace = 2 };

    float Speed = 1;  // metres a second
    bool IsRotated = false;
    EndOfActionCallback onCollision, onTimeout;

    // None for kinds that are not added while playing.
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
    // Whom it follows: none when there never was one, or when it is gone.
    IGameEntityPtr* Target() const;
    bool hasTarget() const { return bool(m_Target); }

    const EffectBallisticsConfig* m_Config = nullptr;
    std::shared_ptr<IGameEntityPtr> m_Target;
    MoveStep m_Step = MoveStep::eNone;
    Vec3 m_TracePosition;  // where the creature's middle was last
    Ref<EffectObjectBase> m_Owner;
};

}  // namespace client
