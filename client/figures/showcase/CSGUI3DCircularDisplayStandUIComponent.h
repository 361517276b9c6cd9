// A carousel: stands on a circle, whose centre turns until the chosen one faces the viewer.
//
//     view.Set3DDisplayStandNum(5);
//     view.showcase()->LoadDisplayStand(2, "props.ab", "Throne", 0, {}, true);
//     view.MoveToFrontByIndex(2, false);
//     view.StartAutoRotate(3, false);          // on to the next one, 3 seconds after each turn
#pragma once

#include "client/figures/showcase/CSGUI3DDisplayStandUIComponent.h"
#include "engine/math/Curve.h"

namespace client {

class CSGUI3DCircularDisplayStandUIComponent : public CSGUI3DDisplayStandUIComponent {
public:
    float radius = 3;
    float duration = 1;                                         // seconds of a turn; 0: at once
    AnimationCurve curve = AnimationCurve::Linear(0, 0, 1, 1);  // how far, by the share of the time. At 1 it ends
    Ref<Transform> displayCenterTransform;                      // turns with the stands below it
    Ref<Transform> lookAtTransform;                             // where the viewer is
    Ref<CSGUI3DDisplayStand> displayStandTemplate;
    Delegate<void(int index)> m_MoveCompleteCallback;

    // New and empty ones. More than before are made; those that are too many stay, and are passed over.
    void Set3DDisplayStandNum(int num);
    void MoveToFrontByIndex(int index, bool immediately);
    void StartAutoRotate(float interval, bool reverse);
    void StopAutoRotate();  // a turn that has begun still ends
    void DestroyAllDisplayStand();

    // One after the interval.
    Sequence MoveNextToFront() { return MoveStep(1); }
    Sequence MovePreviousToFront() { return MoveStep(-1); }
    Sequence MoveOneStep() { return MoveStep(m_Reverse ? -1 : 1); }

    void Awake() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(CSGUI3DCircularDisplayStandUIComponent, (CSGUI3DDisplayStandUIComponent),
                         (radius, duration, curve, displayCenterTransform, lookAtTransform, displayStandTemplate,
                          Set3DDisplayStandNum, MoveToFrontByIndex, StartAutoRotate, StopAutoRotate),
                         (), ())

private:
    Sequence MoveStep(int step);
    void WaitForNextStep();
    void EndTurn();
    void PlaceStand(int index, const Vec3& place);

    bool m_AutoRotate = false, m_Reverse = false, m_StartRotate = false;
    Quat m_OriginalQuaternion, m_TargetQuaternion;
    double m_StartTime = 0;
    int m_ActiveNum = 0, m_CurrentIndex = 0;
    float m_Interval = 0;
    SequenceHandle m_DelayCoroutine;
};

}  // namespace client
