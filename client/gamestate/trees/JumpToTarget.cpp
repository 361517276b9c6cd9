#include "client/gamestate/trees/JumpToTarget.h"

#include "client/entity/commands/MoveCommands.h"
#include "client/entity/creature/OffGroundReason.h"
#include "client/entity/settings/CommandDefaults.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"

namespace client {

void JumpToTarget::NextPose() {
    const auto poses = PoseIDs.As<std::vector<int>>();
    if (poses.empty()) return;
    int pose = poses[mIndex % poses.size()];
    if (RandomPose.As<bool>()) {
        if (mRandomPoseIDs.empty()) mRandomPoseIDs = poses;
        const auto drawn = mRandomPoseIDs.begin() + Random::Shared().Range(0, int(mRandomPoseIDs.size()));
        pose = *drawn;
        mRandomPoseIDs.erase(drawn);
    } else {
        mIndex = (mIndex + 1) % poses.size();
    }
    mCreature->SetAnimatorPose(pose, true);
}

// Returns true if the creature is carried, or is carrying out another movement, which takes precedence over the jump.
bool JumpToTarget::IsLedElsewhere() const {
    Command* main = mCreature->RunningMainCommand();
    const ICommandSupportMove* dash = main ? main->supportMove() : nullptr;
    return mCreature->m_IsNotOnGroundFlag.GetBit(OffGroundReason::Hook) || mCreature->RunningMoveCommand() ||
           (dash && dash->isMoving());
}

// Starts the jump. Its initial upward speed is such that the creature is back at its starting height on arrival.
void JumpToTarget::Begin() {
    if (!mCreature) return;
    AnyCommandMove::EndHere(*mCreature);
    if (IsLedElsewhere()) return;
    const Vec3 place = mCreature->GetPosition3D(), target = TargetPoint.As<Vec3>();
    const float speed = ForwardSpeed.As<float>();
    mPassTime = 0;
    mLastTime = speed > 0 ? Distance(place, target) / speed : 0;
    mUpSpeed = -0.5f * mLastTime * Gravity;
    lowest_ = std::min(place.y, target.y);
    mCreature->SetOnGround(false, OffGroundReason::TreeJump);
    if (FaceToTarget) mCreature->FaceToXZNow(target.x, target.z);
    NextPose();
    mCreature->RunAnimator(ActorAnimationID::jump, false, 1);
}

TaskStatus JumpToTarget::Tick() {
    if (!mCreature) return TaskStatus::Failure;
    if (IsLedElsewhere()) return TaskStatus::Success;
    const float speed = ForwardSpeed.As<float>(), delta = Time::delta();
    const Vec3 place = mCreature->GetPosition3D();
    const Vec2 way = TargetPoint.As<Vec3>().xz() - place.xz();
    if (!(speed > 0) || way.length() <= speed * delta) return Land();
    mPassTime += delta;
    mLastTime -= delta;
    const float turn = SwitchTime.As<float>();
    if (mPassTime >= turn && mLastTime >= turn) {
        mPassTime = 0;
        NextPose();
    }
    const Vec2 step = way.normalized() * (speed * delta);
    const float height = std::max(place.y + mUpSpeed * delta, lowest_);
    mUpSpeed += Gravity * delta;
    mCreature->transform().SetPosition({place.x + step.x, height, place.z + step.y});
    return TaskStatus::Running;
}

TaskStatus JumpToTarget::Land() {
    mCreature->transform().SetPosition(TargetPoint.As<Vec3>());
    return TaskStatus::Success;
}

void JumpToTarget::Stop() {
    if (!mCreature) return;
    mCreature->SetOnGround(true, OffGroundReason::TreeJump);
    mCreature->SetAnimatorHighestPriorityPose(true);
    // Ends the jump animation, since that of some models doesn't end by itself.
    if (mCreature->CurrentAnimationID() == ActorAnimationID::jump) mCreature->RunIdleAnimator();
}

}  // namespace client
