#include "client/ui/transitions/tweens/TouchDoTweenEvent.h"

namespace client {

// Changes the values of the tween. The next press creates it anew with them.
void TouchDoTweenEvent::DoTweenAnimationReset(Ease ease, float initValue, float endValue, float duration) {
    if (!doTweenAnimation) return;
    doTweenAnimation->Kill();
    doTweenAnimation->easeType = ease;
    doTweenAnimation->SetValues(initValue, endValue);
    doTweenAnimation->duration = duration;
    doTweenAnimation->autoPlay = false;
}

void TouchDoTweenEvent::Start() {
    if (!doTweenAnimation) return;
    DoTweenAnimationReset(downEaseType, downInitValue, downEndValue, downDuration);
    doTweenAnimation->animationType = dotweenAnimationType;
    doTweenAnimation->leavesHidden = true;
}

}  // namespace client
