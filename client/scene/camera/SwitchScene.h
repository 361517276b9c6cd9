// What the picture does while the player changes to another scene.
//
//     SceneInterface.EnableSwitchSceneEffect()          -- a script's way: plays the SwitchScene below the map's camera
#pragma once

#include "client/common/components/TransitionEffect.h"
#include "engine/math/Curve.h"
#include "engine/render/image/ImageEffect.h"

namespace client {

// An animated curtain.
class SwitchScene : public Component {
public:
    Ref<CameraImageEffectAnimatorController> m_CameraImageEffectAnimatorController;
    void EnableEffect() { m_CameraImageEffectAnimatorController->EnableEffect(); }
    BOOST_DESCRIBE_CLASS(SwitchScene, (Component), (m_CameraImageEffectAnimatorController, EnableEffect), (), ())
};

// The picture wavers along two curves, then stands still.
class SwitchSceneWithWiggle : public WiggleEffect {
public:
    AnimationCurve speedCurve, amplitudeCurve;
    float speedCurveDuration = 1;  // seconds

    void EnableEffect();  // from the beginning, also while it runs
    void Awake() override { SetEnabled(false); }
    void Update() override;
    BOOST_DESCRIBE_CLASS(SwitchSceneWithWiggle, (WiggleEffect),
                         (speedCurve, amplitudeCurve, speedCurveDuration, EnableEffect), (), ())

private:
    void TakeValues();
    float m_runTime = 0;
};

}  // namespace client
