#include "client/ui/transitions/UITransition.h"

namespace client {

void AnimatorUITransition::StopTransition() {
    if (auto* animator = GetComponent<Animator>()) animator->SetEnabled(false);
}

void AnimatorUITransition::RunTransition(int id) {
    auto* animator = GetComponent<Animator>();
    if (!animator) return;
    animator->SetEnabled(true);
    animator->SetInteger("nStateID", id);
}

}  // namespace client
