// Steps that move the creature: to a point, along an arc, into the ground. They use the creature's move tween, which
// places the creature at the target if the tween is stopped early.

#include "client/action/ActionKind.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/OffGroundReason.h"
#include "client/steps/Steps.h"
#include "engine/math/Numbers.h"

namespace client {
namespace {

// The direction the creature turns to first. With the last three values, the step doesn't wait for the end of the
// movement.
enum class Facing : int32_t {
    eNone = 0,
    eSrc = 1,   // away from the target point
    eDest = 2,  // towards the target point
    eNoneDontWaitForStopMove = 3,
    eSrcDontWaitForStopMove = 4,
    eDestDontWaitForStopMove = 5
};
BOOST_DESCRIBE_ENUM(Facing, eNone, eSrc, eDest, eNoneDontWaitForStopMove, eSrcDontWaitForStopMove,
                    eDestDontWaitForStopMove)

enum class eDirectionMode : int32_t {
    eNone = 0,
    eTargetPoint = 1,
    eDIR = 2,  // turns the creature to its target direction at the end of the run
    eNotUsing0 = 3,
    eNotUsing1 = 4,
    eTargetPoint_DontWait = 5,
    eDIR_DontWait = 6
};
BOOST_DESCRIBE_ENUM(eDirectionMode, eNone, eTargetPoint, eDIR, eNotUsing0, eNotUsing1, eTargetPoint_DontWait,
                    eDIR_DontWait)

enum class ActionRunnerCompleteFunc : int32_t { None = 0, RefreshAnimation = 1 };
BOOST_DESCRIBE_ENUM(ActionRunnerCompleteFunc, None, RefreshAnimation)

// Base class of steps that move the creature. They can also change its turn speed until the end of the run.
class MovingAction : public Action {
public:
    BOOST_DESCRIBE_CLASS(MovingAction, (Action), (), (), ())

protected:
    void OnAwake() override { turnSpeed_.End(); }
    // Also succeeds if the movement was interrupted, even if the creature hasn't reached its target: it never will.
    ActionStatus OnUpdate() override {
        return m_Creature->HasMoveTween() ? ActionStatus::Running : ActionStatus::Success;
    }

    void MoveTo(const Vec3& target, Ease ease, float speed, bool isOnGround) {
        if (speed > 0) m_Creature->StartMoveTween(target, ease, speed, isOnGround);
    }
    void Face(Facing facing, const Vec3& point, float turnSpeed, float angleOffset) {
        const int side = int(facing) % 3;
        if (side == int(Facing::eNone)) return;
        if (turnSpeed > 0) turnSpeed_.Set(m_Creature->m_TurnSpeed, turnSpeed);
        m_Creature->FaceToXZWithOffset(point.x, point.z, turnSpeed > 0 ? m_Creature->TurnSpeed() : 0, angleOffset,
                                       side == int(Facing::eSrc));
    }
    void EndMove() {
        turnSpeed_.End();
        m_Creature->EndMoveTween(true);
    }

    Claim<float> turnSpeed_;
};

class MoveToAction : public MovingAction {
public:
    ActionVariable<Vec3> TargetPoint;
    float MoveSpeed = 0;
    bool SetTargetPointWhenEnds = false;  // not used
    BOOST_DESCRIBE_CLASS(MoveToAction, (MovingAction), (TargetPoint, MoveSpeed, SetTargetPointWhenEnds), (), ())

private:
    void OnStart() override { MoveTo(TargetPoint, Ease::Linear, MoveSpeed, true); }
};

class MoveTweenToAction : public MovingAction {
public:
    ActionVariable<Vec3> TargetPoint;
    float MoveSpeed = 0, TurnSpeed = 0;
    bool DetectGround = false;
    Facing FaceToTarget = Facing::eNone;
    float AngleOffset = 0;
    Ease EaseType = Ease::Linear;
    bool IsOnGround = true, SetPosToTargetOnComplete = false;
    ActionRunnerCompleteFunc actionRunnerCompleteFunc = ActionRunnerCompleteFunc::None;
    std::array<int32_t, 4> unused{};
    BOOST_DESCRIBE_CLASS(MoveTweenToAction, (MovingAction),
                         (TargetPoint, MoveSpeed, TurnSpeed, DetectGround, FaceToTarget, AngleOffset, EaseType,
                          IsOnGround, SetPosToTargetOnComplete, actionRunnerCompleteFunc, unused),
                         (), ())

protected:
    void OnStart() override {
        Face(FaceToTarget, TargetPoint, TurnSpeed, AngleOffset);
        MoveTo(TargetPoint, EaseType, MoveSpeed, IsOnGround);
    }
    ActionStatus OnUpdate() override {
        return FaceToTarget >= Facing::eNoneDontWaitForStopMove ? ActionStatus::Success : MovingAction::OnUpdate();
    }
    void OnActionRunnerComplete() override {
        EndMove();
        if (SetPosToTargetOnComplete && m_HasActionStarted) m_Creature->transform().SetPosition(TargetPoint);
        if (DetectGround) m_Creature->DetectGround();
        if (actionRunnerCompleteFunc == ActionRunnerCompleteFunc::RefreshAnimation)
            m_Creature->RefreshAnimatorParameters();
    }
};

class MoveTweenToChangeDirectionAction : public MoveTweenToAction {
public:
    ActionVariable<int> TargetDirection;  // in degrees; below 0: unchanged
    BOOST_DESCRIBE_CLASS(MoveTweenToChangeDirectionAction, (MoveTweenToAction), (TargetDirection), (), ())

private:
    void OnStart() override {
        MoveTo(TargetPoint, EaseType, MoveSpeed, IsOnGround);
        if (TargetDirection < 0) return;
        if (TurnSpeed < 0) return m_Creature->ChangeDir(TargetDirection, true);
        turnSpeed_.Set(m_Creature->m_TurnSpeed, TurnSpeed);
        m_Creature->TurnTo(float(TargetDirection));
    }
};

class MoveTweenToActionVarSpeed : public MovingAction {
public:
    ActionVariable<Vec3> TargetPoint;
    ActionVariable<float> MoveSpeed;
    float TurnSpeed = 0;
    bool DetectGround = false;
    Facing FaceToTarget = Facing::eNone;
    float AngleOffset = 0;
    Ease EaseType = Ease::Linear;
    BOOST_DESCRIBE_CLASS(MoveTweenToActionVarSpeed, (MovingAction),
                         (TargetPoint, MoveSpeed, TurnSpeed, DetectGround, FaceToTarget, AngleOffset, EaseType), (), ())

private:
    void OnStart() override {
        if (FaceToTarget <= Facing::eDest) Face(FaceToTarget, TargetPoint, TurnSpeed, AngleOffset);
        MoveTo(TargetPoint, EaseType, MoveSpeed, true);
    }
    void OnActionRunnerComplete() override {
        EndMove();
        if (DetectGround) m_Creature->DetectGround();
    }
};

class JumpTweenAction : public MovingAction {
public:
    ActionVariable<Vec3> TargetPoint;
    float MoveSpeed = 0, TurnSpeed = 0, JumpPower = 0;
    int JumpTimes = 1;
    eDirectionMode DirectionMode = eDirectionMode::eNone;
    Ease EaseType = Ease::Linear;
    bool ForceOnGround = true;
    BOOST_DESCRIBE_CLASS(JumpTweenAction, (MovingAction),
                         (TargetPoint, MoveSpeed, TurnSpeed, JumpPower, JumpTimes, DirectionMode, EaseType,
                          ForceOnGround),
                         (), ())

private:
    void OnStart() override {
        const Vec3 target = TargetPoint;
        if (MoveSpeed > 0) m_Creature->StartJumpTween(target, JumpPower, JumpTimes, EaseType, MoveSpeed, ForceOnGround);
        if (DirectionMode == eDirectionMode::eTargetPoint) Face(Facing::eDest, target, TurnSpeed, 0);
    }
    ActionStatus OnUpdate() override {
        return DirectionMode >= eDirectionMode::eTargetPoint_DontWait ? ActionStatus::Success
                                                                      : MovingAction::OnUpdate();
    }
    void OnActionRunnerComplete() override {
        if (DirectionMode == eDirectionMode::eDIR) m_Creature->ChangeDir(ToInt(m_Creature->TargetDir()), true);
        EndMove();
    }
};

class SinkAction : public MovingAction {
public:
    ActionVariable<int> SinkSpeed;  // in centimetres per second
    Ease SinkEase = Ease::Linear;
    BOOST_DESCRIBE_CLASS(SinkAction, (MovingAction), (SinkSpeed, SinkEase), (), ())

private:
    void OnStart() override {
        if (SinkSpeed > 0) m_Creature->StartSink(m_Creature->GetBoundHeight(), SinkEase, float(SinkSpeed) * 0.01f);
    }
};

class SetCreaturePositionAction : public Action {
public:
    ActionVariable<Vec3> TargetPoint;
    ActionVariable<bool> IsDetectGroud;
    BOOST_DESCRIBE_CLASS(SetCreaturePositionAction, (Action), (TargetPoint, IsDetectGroud), (), ())

private:
    void OnStart() override {
        m_Creature->StopMove(true, true);
        if (IsDetectGroud)
            m_Creature->SetOnGround(true, OffGroundReason::Tween);  // a Sink may have taken it off the ground
        const Vec3 target = TargetPoint;
        m_Creature->SetLocationXZ(target.x, target.z);
    }
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

class IsCloseToTargetPositionAction : public Action {
public:
    ActionVariable<Vec3> TargetPoint;
    float CompareDistance = 0;
    BOOST_DESCRIBE_CLASS(IsCloseToTargetPositionAction, (Action), (TargetPoint, CompareDistance), (), ())

private:
    ActionStatus OnUpdate() override {
        const bool isClose = Distance(m_Creature->GetPosition3D(), TargetPoint) < CompareDistance;
        return isClose ? ActionStatus::Success : ActionStatus::Running;
    }
};

}  // namespace

void RegisterMoveSteps() {
    RegisterAction<MoveToAction>(ActionType::MoveTo);
    RegisterAction<MoveTweenToAction>(ActionType::MoveTweenTo);
    RegisterAction<MoveTweenToChangeDirectionAction>(ActionType::MoveTweenToChangeDirectionAction);
    RegisterAction<MoveTweenToActionVarSpeed>(ActionType::MoveTweenToVarSpeed);
    RegisterAction<JumpTweenAction>(ActionType::JumpTween);
    RegisterAction<SinkAction>(ActionType::Sink);
    RegisterAction<SetCreaturePositionAction>(ActionType::SetCreaturePosition);
    RegisterAction<IsCloseToTargetPositionAction>(ActionType::IsCloseToTargetPosition);
}

}  // namespace client
