#include "client/figures/stage/players/UIActorPlayerTurning.h"

#include "client/figures/stage/UIActorScene.h"
#include "engine/core/Time.h"
#include "engine/ui/events/PointerEventData.h"

namespace client {

static constexpr int animationThatForbidsTurning = 9001;

void UIActorPlayerTurning::Awake() {
    UIActorPlayerEffects::Awake();
    m_FLookSetTarget = GetComponent<FLookSetTarget>();
}
void UIActorPlayerTurning::OnDestroy() {
    EnableRotation(false);
    UIActorPlayerEffects::OnDestroy();
}

// ---- turning by touch

void UIActorPlayerTurning::SetRotateSpeed(float speed) {
    mRotateSpeed = speed;
    EnableRotation(speed != 0);
}
void UIActorPlayerTurning::EnableRotation(bool enable) {
    if (std::exchange(m_EnableRotate, enable) == enable) return;
    const auto listen = [&](GestureSignal& signal, auto handler) {
        if (enable)
            signal.Add({this, handler});
        else
            signal.Remove({this, handler});
    };
    listen(Gestures::swipe, &UIActorPlayerTurning::OnSwipe);
    listen(Gestures::swipeStart, &UIActorPlayerTurning::OnSwipeStart);
    listen(Gestures::swipeEnd, &UIActorPlayerTurning::OnSwipeEnd);
}

void UIActorPlayerTurning::OnSwipe(const Gesture& gesture) {
    if (m_Actor && m_Actor->CurrentAnimationID() != animationThatForbidsTurning) Turn(gesture.deltaPosition.x);
}
void UIActorPlayerTurning::OnDrapRotate(const PointerEventData& eventData) {
    Turn(eventData.delta.x);
}

// ---- head movement

void UIActorPlayerTurning::DressBody() {
    InitLookAnimator();
    UIActorPlayerEffects::DressBody();
}
void UIActorPlayerTurning::ChangeBody(int modelID) {
    if (m_FLookSetTarget) m_FLookSetTarget->ResetLookAt();
    UIActorPlayerEffects::ChangeBody(modelID);
}

void UIActorPlayerTurning::InitLookAnimator() {
    if (!enableFLookAnimator || !m_UIActorScene || !m_UIActorScene->enableFLookAnimator || !m_BoneRoot) return;
    if (!m_FLookSetTarget) m_FLookSetTarget = GetComponent<FLookSetTarget>();
    Transform* watcher = m_UIActorScene->GetFLookAnimatorLookAtNode();
    if (m_FLookSetTarget && watcher)
        m_FLookSetTarget->SetLookAt(m_BoneRoot->sceneObject(), watcher, m_FLookAnimatorInitialLeadBoneWeight);
}
float UIActorPlayerTurning::FLookWeight() const {
    return Head() ? Head()->leadBoneWeight : -1;
}

void UIActorPlayerTurning::OnSwipeStart(const Gesture&) {
    Ease(-m_FLookAnimatorTouchRotateStartSpeedScale, 0);
}
void UIActorPlayerTurning::OnSwipeEnd(const Gesture&) {
    if (!Head() || std::abs(Head()->lookAngle()) >= m_FLookAnimatorTouchRotateEndAngle)
        Ease(m_FLookAnimatorTouchRotateEndSpeedScale, m_FLookAnimatorTouchRotateEndDelay);
    else
        Ease(-m_FLookAnimatorTouchRotateEndRestoreAnimatorSpeedScale,
             m_FLookAnimatorTouchRotateEndRestoreAnimatorDelay);
}

void UIActorPlayerTurning::Ease(float speed, float delay) {
    m_LookAtAnimatorWeightCoroutine.Stop();
    if (Head() && activeAndEnabled()) m_LookAtAnimatorWeightCoroutine = StartSequence(EaseWeight(speed, delay));
}
Sequence UIActorPlayerTurning::EaseWeight(float speed, float delay) {
    if (delay > 0) co_await Seconds(delay);
    for (; LookAnimator* head = Head(); co_await NextFrame()) {
        float& weight = head->leadBoneWeight;
        weight = std::clamp(weight + Time::delta() * speed, 0.0f, 1.0f);
        if (speed < 0 ? weight < 0.0001f : speed > 0 && weight > 0.9999f) co_return;
    }
}

}  // namespace client
