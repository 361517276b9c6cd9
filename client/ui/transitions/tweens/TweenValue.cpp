#include "client/ui/transitions/tweens/TweenValue.h"

#include "engine/core/Time.h"

namespace client {

void TweenFloat::Update() {
    mPassed += Time::delta();
    const bool isOver = !(Duration > 0) || mPassed > Duration;
    if (isOver) SetEnabled(false);
    // Whoever is told may start it again, or end it.
    const OnValueChange tell = mOnUpdate;
    const OnFinish finish = isOver ? mOnFinish : nullptr;
    if (tell) tell(isOver ? mEnd : std::lerp(mStart, mEnd, Evaluate(EaseFunc, mPassed / Duration)));
    if (finish) finish();
}

}  // namespace client
