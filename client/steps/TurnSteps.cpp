// Steps that let the creature jump, turn it on the spot, and throw it into the air.

#include "client/action/ActionDefine.h"
#include "client/action/ActionKind.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/steps/DOCreatureFlow.h"
#include "client/steps/Steps.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"

namespace client {
namespace {

// A jump during which the creature changes its pose.
class JumpToTargetAction : public Action {
public:
    ActionVariable<Vec3> TargetPoint;
    ActionVariable<std::vector<int>> PoseIDs;
    ActionVariable<bool> RandomPose;
    ActionVariable<float> SwitchTime;    // seconds between two poses
    ActionVariable<float> ForwardSpeed;  // in metres per second
    ActionVariable<bool> PlayEndAct;
    bool FaceToTarget = true;
    float Gravity = -9.8f;
    BOOST_DESCRIBE_CLASS(JumpToTargetAction, (Action),
                         (TargetPoint, PoseIDs, RandomPose, SwitchTime, ForwardSpeed, PlayEndAct, FaceToTarget,
                          Gravity),
                         (), ())

private:
    void OnAwake() override {
        posesLeft_.clear();
        nextPose_ = 0;
        isFlying_ = false;
    }

    void OnStart() override {
        Creature& creature = *m_Creature;
        const Vec3 target = TargetPoint;
        const float speed = ForwardSpeed;
        timeLeft_ = speed > 0 ? Distance(creature.GetPosition3D(), target) / speed : 0;
        timeInPose_ = 0;
        // upward speed at which the creature is back at its initial height when `timeLeft_` is over
        upSpeed_ = timeLeft_ * -0.5f * Gravity;
        Lift(true);
        if (FaceToTarget) creature.FaceToXZNow(target.x, target.z);
        TakeNextPose();
        creature.RunAnimator(ActorAnimationID::jump, false, 1);
    }

    ActionStatus OnUpdate() override {
        Creature& creature = *m_Creature;
        // Another creature has caught it in the air. It would fly on from where it is put down.
        if (creature.m_IsNotOnGroundFlag.GetBit(OffGroundReason::Hook)) {
            OnActionRunnerComplete();
            return ActionStatus::Success;
        }
        const Vec3 target = TargetPoint;
        const float time = creature.localDeltaTime(), speed = ForwardSpeed;
        timeInPose_ += time;
        timeLeft_ -= time;
        if (const float each = SwitchTime; each <= timeInPose_ && each <= timeLeft_) {
            timeInPose_ = 0;
            TakeNextPose();
        }
        if (speed <= 0 || Fly(target.xz(), time, speed)) return Land(target);
        return ActionStatus::Running;
    }

    // Moves the creature through the air. Returns true when it is above its target.
    bool Fly(Vec2 target, float time, float speed) {
        const Vec2 place = MoveTowards(m_Creature->GetPosition2D(), target, time * speed);
        const float height = m_Creature->GetPosition3D().y + time * upSpeed_;
        upSpeed_ += time * Gravity;
        const float ground = DOCreatureFlow::GroundBelow(m_Creature.get(), {place.x, height, place.y}, height);
        m_Creature->transform().SetPosition({place.x, std::max(height, ground), place.y});
        return SqrDistance(place, target) <= 1e-4f;
    }

    ActionStatus Land(const Vec3& target) {
        m_Creature->transform().SetPosition(target);
        Lift(false);
        if (PlayEndAct) m_Creature->SetAnimatorHighestPriorityPose(true);
        return ActionStatus::Success;
    }
    void OnActionRunnerComplete() override {
        if (!isFlying_) return;
        Lift(false);
        // It would go on in a pose of the jump, and with its animation if that doesn't end by itself.
        if (m_Creature->CurrentAnimationID() == ActorAnimationID::jump)
            m_Creature->RunIdleAnimator();
        else
            m_Creature->SetAnimatorHighestPriorityPose(true);
    }
    void Lift(bool flying) {
        isFlying_ = flying;
        m_Creature->SetOnGround(!flying, OffGroundReason::Jump);
    }

    void TakeNextPose() {
        const std::vector<int> poses = PoseIDs;
        if (poses.empty()) return;
        if (!RandomPose) return m_Creature->SetAnimatorPose(poses[nextPose_++ % poses.size()], true);
        if (posesLeft_.empty()) posesLeft_ = poses;
        const auto drawn = posesLeft_.begin() + Random::Shared().Range(0, int(posesLeft_.size()));
        const int pose = *drawn;
        posesLeft_.erase(drawn);
        m_Creature->SetAnimatorPose(pose, true);
    }

    float timeLeft_ = 0, timeInPose_ = 0, upSpeed_ = 0;
    std::vector<int> posesLeft_;  // remaining poses for the random choice
    size_t nextPose_ = 0;
    bool isFlying_ = false;
};

// Turns the creature to its target direction, with a turning animation.
class LockToTargetDirAction : public Action {
public:
    int TurnLeftAnim = 0, TurnRightAnim = 0, IdleAnim = 0;
    // degrees; a turn wider than the first angle plays an animation, a turn wider than the second plays it twice
    int TurnOnceAnimAngle = 0, TurnTwiceAnimAngle = 0;
    BOOST_DESCRIBE_CLASS(LockToTargetDirAction, (Action),
                         (TurnLeftAnim, TurnRightAnim, IdleAnim, TurnOnceAnimAngle, TurnTwiceAnimAngle), (), ())

private:
    int Angle() const { return int(DeltaAngle(m_Creature->TargetDir(), m_Creature->Dir())); }
    void Play(int animation) {
        if (m_Creature->CurrentAnimationID() != animation) m_Creature->RunAnimator(animation, true, 1);
    }
    void OnStart() override {
        const int angle = Angle();
        const int turn = angle < -TurnOnceAnimAngle  ? TurnLeftAnim
                         : angle > TurnOnceAnimAngle ? TurnRightAnim
                                                     : IdleAnim;
        Play(turn);
        const float duration = m_Creature->TurnTo(m_Creature->TargetDir());
        secondTurn_ = std::abs(angle) > TurnTwiceAnimAngle ? turn : 0;
        secondTurnTime_ = Time::exactTime() + duration / 2;
    }
    ActionStatus OnUpdate() override {
        if (Angle() == 0) {
            Play(IdleAnim);
            return ActionStatus::Success;
        }
        if (secondTurn_ != 0 && Time::exactTime() > secondTurnTime_)
            m_Creature->RunAnimator(std::exchange(secondTurn_, 0), true, 1);
        return ActionStatus::Running;
    }
    int secondTurn_ = 0;
    double secondTurnTime_ = 0;
};

// Throws the creature up. Heavier creatures rise less; very heavy ones stay on the ground.
class AddFlowForceAction : public Action {
public:
    ActionVariable<float> JumpTime;  // in seconds
    float JumpHeight = 1, LandingY = 0.5f;
    Ease UpEase = Ease::OutCirc, DownEase = Ease::InSine;
    float UpTimePercent = 0.5f;
    int FlowAnimationID = 1051, LandAnimationID = 1053;
    BOOST_DESCRIBE_CLASS(AddFlowForceAction, (Action),
                         (JumpTime, JumpHeight, LandingY, UpEase, DownEase, UpTimePercent, FlowAnimationID,
                          LandAnimationID),
                         (), ())

private:
    void OnStart() override {
        constexpr float lowest = 0.25f;
        const float lightness = EntityDefines::EntityWeightPower(*m_Creature, 100);
        flow_ = nullptr;
        if (lightness * JumpHeight < lowest) return;
        flow_ = &m_Creature->sceneObject().GetOrAddComponent<DOCreatureFlow>();
        flow_->StartTween({.jumpHeight = lightness * JumpHeight,
                           .jumpTime = lightness * JumpTime,
                           .landingY = LandingY,
                           .upEase = UpEase,
                           .downEase = DownEase,
                           .upTimePercent = UpTimePercent,
                           .flowAnimationID = FlowAnimationID,
                           .landAnimationID = LandAnimationID});
    }
    ActionStatus OnUpdate() override {
        return flow_ && flow_->IsFlowing() ? ActionStatus::Running : ActionStatus::Success;
    }

    Ref<DOCreatureFlow> flow_;
};

}  // namespace

void RegisterTurnSteps() {
    RegisterAction<AddFlowForceAction>(ActionType::AddFlowForce);
    RegisterAction<JumpToTargetAction>(ActionType::JumpToTarget);
    RegisterAction<LockToTargetDirAction>(ActionType::LockToTargetDir);
}

}  // namespace client
