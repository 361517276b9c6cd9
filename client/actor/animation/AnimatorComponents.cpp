/*
 * Small behaviours for models: one swaps two sets of effects when the owner above it starts or
 * stops moving, one plays an animation on the animators below it after a delay, and one rebinds
 * its listed animators when it is disabled.
 */
#include "client/actor/animation/AnimatorComponents.h"

#include "client/actor/model/IActorOwner.h"
#include "engine/core/Time.h"

namespace client {

void HideMountEffect::Update() {
    const auto* rider = sceneObject().GetComponentInParent<IActorOwner>();
    // Acts only on a change. m_ActorRunning starts as false, so until the first movement the
    // effects stay as the model has them.
    if (!rider || rider->StateIsMoving() == m_ActorRunning) return;
    m_ActorRunning = !m_ActorRunning;
    auto show = [](const std::vector<Ref<Transform>>& effects, bool visible) {
        for (const Ref<Transform>& each : effects)
            if (each) each->sceneObject().SetActive(visible);
    };
    show(ShowInMoveTransformArray, m_ActorRunning);
    show(HideInMoveTransformArray, !m_ActorRunning);
}

void WeddingNpcAction::Update() {
    if (showAction || delaytime <= 0) return;
    updateTimePassed += Time::delta();
    // With a delay of 1 and frames of 0.4 s, the third update plays the animation.
    if (updateTimePassed < delaytime) return;
    showAction = true;
    PlayAction();
}
void WeddingNpcAction::PlayAction() {
    for (Animator* each : sceneObject().GetComponentsInChildren<Animator>()) {
        each->SetInteger("nStateID", StateID);
        each->SetBool("tBreak", true);
    }
}

void RebindAnimatorOnDisable::OnDisable() {
    for (const Ref<Animator>& each : animator)
        if (each) each->Rebind();
}

}  // namespace client
