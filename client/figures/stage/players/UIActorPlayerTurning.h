// Turns a character preview by touch, and makes its head look at the viewer. While it is being turned, the head follows
// the animation clip; some time afterwards it looks at the viewer again.
//
//     player.SetRotateSpeed(0.5f);               // degrees for each pixel of a swipe; 0 disables it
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
    // How the head moves when the preview is turned by a swipe. Delays are in seconds; speeds are changes per second of
    // a weight, from 0 (the head follows the animation clip) to 1 (it looks at the viewer).
    // "...RotateStart...": from the beginning of the swipe, the head turns away from the viewer.
    // "...RotateEnd...": after the swipe, it turns back to the viewer.
    // "...RotateEndRestoreAnimator...": applies instead if the head is turned by less than the end angle. The head
    // then follows the clip.
    float m_FLookAnimatorTouchRotateStartSpeedScale = 0, m_FLookAnimatorInitialLeadBoneWeight = 0;
    float m_FLookAnimatorTouchRotateEndDelay = 1, m_FLookAnimatorTouchRotateEndSpeedScale = 1;
    // if the head is turned by fewer degrees after a swipe, the "RestoreAnimator" values apply
    float m_FLookAnimatorTouchRotateEndAngle = 18;
    float m_FLookAnimatorTouchRotateEndRestoreAnimatorDelay = 1,
          m_FLookAnimatorTouchRotateEndRestoreAnimatorSpeedScale = 1;
    bool enableFLookAnimator = true;  // lets the head look at the viewer; a change applies to the next body
    float mRotateSpeed = 3;

    void SetRotateSpeed(float speed);
    void EnableRotation(bool enable);
    void EnableRotate(bool enable) { EnableRotation(enable); }
    void OnDrapRotate(const PointerEventData& eventData);

    void InitLookAnimator();
    float FLookWeight() const;  // how far the head looks at the viewer, from 0 to 1; -1 if the head can't be turned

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
