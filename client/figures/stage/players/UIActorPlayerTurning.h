// Turns a player's figure by a finger, and lets its head look at whoever watches. While it is being turned the head
// comes back to the clip, a while later it turns to the watcher again.
//
//     player.SetRotateSpeed(0.5f);               // degrees for each pixel of a swipe; 0 ends it
//     drag.OnDragAction = {&player, &UIActorPlayerTurning::OnDrapRotate};
#pragma once

#include "client/actor/animation/FLookSetTarget.h"
#include "client/figures/stage/players/UIActorPlayerEffects.h"
#include "engine/input/Gestures.h"

namespace engine {
struct PointerEventData;
}

namespace client {

class UIActorPlayerTurning : public UIActorPlayerEffects {
public:
    // How fast the head lets go when a swipe starts, and how strongly it looks at first. After a swipe: when and how
    // fast it looks again, or lets go where the watcher stands right before it anyway.
    float m_FLookAnimatorTouchRotateStartSpeedScale = 0, m_FLookAnimatorInitialLeadBoneWeight = 0;
    float m_FLookAnimatorTouchRotateEndDelay = 1, m_FLookAnimatorTouchRotateEndSpeedScale = 1;
    float m_FLookAnimatorTouchRotateEndAngle = 18;  // degrees
    float m_FLookAnimatorTouchRotateEndRestoreAnimatorDelay = 1,
          m_FLookAnimatorTouchRotateEndRestoreAnimatorSpeedScale = 1;
    bool enableFLookAnimator = true;  // asked at the next binding
    float mRotateSpeed = 3;

    void SetRotateSpeed(float speed);
    void EnableRotation(bool enable);
    void EnableRotate(bool enable) { EnableRotation(enable); }
    void OnDrapRotate(const PointerEventData& eventData);

    void InitLookAnimator();
    float FLookWeight() const;  // -1 when it can't look

    void ChangeBody(int modelID) override;
    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(UIActorPlayerTurning, (UIActorPlayerEffects),
                         (m_FLookAnimatorTouchRotateStartSpeedScale, m_FLookAnimatorInitialLeadBoneWeight,
                          m_FLookAnimatorTouchRotateEndDelay, m_FLookAnimatorTouchRotateEndSpeedScale,
                          m_FLookAnimatorTouchRotateEndAngle, m_FLookAnimatorTouchRotateEndRestoreAnimatorDelay,
                          m_FLookAnimatorTouchRotateEndRestoreAnimatorSpeedScale, enableFLookAnimator, mRotateSpeed),
                         (), ())

protected:
    void DressBody() override;

private:
    void Turn(float way) { m_PlayerRoot->Rotate({0, -mRotateSpeed * way, 0}); }
    void OnSwipe(const Gesture& gesture);
    void OnSwipeStart(const Gesture& gesture);
    void OnSwipeEnd(const Gesture& gesture);
    LookAnimator* Head() const { return m_FLookSetTarget ? m_FLookSetTarget->FLookAnimatorScript() : nullptr; }
    void Ease(float speed, float delay);
    Sequence EaseWeight(float speed, float delay);

    Ref<FLookSetTarget> m_FLookSetTarget;
    bool m_EnableRotate = false;
    SequenceHandle m_LookAtAnimatorWeightCoroutine;
};

}  // namespace client
