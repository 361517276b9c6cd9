#include "client/gamestate/trees/BodyTasks.h"

#include "engine/math/Numbers.h"
#include "engine/math/Scalar.h"

namespace client {

// ---- turning

bool LockToTargetDir::Run(int animation) {
    if (_mCreature->CurrentAnimationID() == animation) return false;
    _mCreature->RunAnimator(animation, true, 1);
    return true;
}

// Starts the turn. The angle isn't normalized: a turn from 350 to 10 degrees counts as 340 degrees to the right.
void LockToTargetDir::Begin() {
    if (!_mCreature) return;
    const int way = ToInt(_mCreature->Dir() - _mCreature->TargetDir());
    const int step = way < -TurnOnceAnimAngle ? TurnLeftAnim : way > TurnOnceAnimAngle ? TurnRightAnim : IdleAnim;
    if (Run(step)) mSecondTurnID = step == IdleAnim ? 0 : step;
    const float duration = _mCreature->TurnTo(_mCreature->TargetDir());
    if (std::abs(way) > TurnTwiceAnimAngle)
        mSecondTurnTime = tree().time() + duration * 0.5;
    else
        mSecondTurnID = 0;
}

TaskStatus LockToTargetDir::Tick() {
    if (!_mCreature) return TaskStatus::Failure;
    if (std::abs(DeltaAngle(_mCreature->Dir(), _mCreature->TargetDir())) < 1) {
        Run(IdleAnim);
        return TaskStatus::Success;
    }
    if (mSecondTurnID != 0 && tree().time() > mSecondTurnTime)
        _mCreature->RunAnimator(std::exchange(mSecondTurnID, 0), true, 1);
    return TaskStatus::Running;
}

// ---- animations

void RunAnimator::Begin() {
    _mActor = DefaultObject(InputGameObject).GetComponent<Actor>();
    if (!_mActor) return;
    if (AnimationID.As<int>() < 0) {
        _mActor = nullptr;
        return;
    }
    Run(*_mActor, AnimationID.As<int>(), AnimationSpeed.As<float>());
    if (isForceUpdateAnimator) _mActor->ForceUpdateAnimator(0);
    wait_.Begin(_mActor->CurrentAnimationID());
}
TaskStatus RunAnimator::Tick() {
    if (!_mActor) return TaskStatus::Failure;
    const bool isPlaying =
        WaitAnimationUtilEnd && wait_.GoesOn(_mActor->CurrentAnimationID(), _mActor->actorAnimator());
    return isPlaying ? TaskStatus::Running : TaskStatus::Success;
}

}  // namespace client
