#include "client/ui/transitions/tweens/TweenValue.h"

#include "engine/core/Attempt.h"
#include "engine/core/Time.h"

namespace client {

void TweenFloat::Update() {
    mPassed += Time::delta();
    const bool isOver = !(Duration > 0) || mPassed > Duration;
    if (isOver) SetEnabled(false);
    // Copies, since the callbacks may restart or destroy this component.
    const OnValueChange tell = mOnUpdate;
    const OnFinish finish = isOver ? mOnFinish : nullptr;
    const float value = isOver ? mEnd : std::lerp(mStart, mEnd, Evaluate(EaseFunc, mPassed / Duration));
    if (tell) Attempt("a listener to a tweened value", [&] { tell(value); });
    if (finish) finish();
}

}  // namespace client
