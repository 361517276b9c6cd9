// A carousel of display stands on a circle. It turns until the selected stand faces the viewer.
//
//     view.Set3DDisplayStandNum(5);
//     view.showcase()->LoadDisplayStand(2, "props.ab", "Throne", 0, {}, true);
//     view.MoveToFrontByIndex(2, false);
//     view.StartAutoRotate(3, false);          // selects the next stand 3 seconds after each turn
#pragma once

#include "client/figures/showcase/CSGUI3DDisplayStandUIComponent.h"
#include "engine/math/Curve.h"

namespace client {

class CSGUI3DCircularDisplayStandUIComponent : public CSGUI3DDisplayStandUIComponent {
public:
    float radius = 3;
    float duration = 1;  // seconds for a turn; 0: immediately
    // progress of the turn over the time, both 0 to 1; the turn ends when it reaches 1
    AnimationCurve curve = AnimationCurve::Linear(0, 0, 1, 1);
    Ref<Transform> displayCenterTransform;  // parent of the stands, which is turned
    Ref<Transform> lookAtTransform;         // position of the viewer
    Ref<CSGUI3DDisplayStand> displayStandTemplate;
    Delegate<void(int index)> m_MoveCompleteCallback;

    // Empties the stands and arranges `num` of them on the circle. Missing stands are created; surplus ones are kept
    // but can't be selected.
    void Set3DDisplayStandNum(int num);
    void MoveToFrontByIndex(int index, bool immediately);
    void StartAutoRotate(float interval, bool reverse);
    void StopAutoRotate();  // a turn that has already begun is completed
    void DestroyAllDisplayStand();

    // Wait for the interval that StartAutoRotate has set, then turn the next or previous stand to the front.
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
