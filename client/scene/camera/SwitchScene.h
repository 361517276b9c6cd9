// Full-screen effects for the change to another scene.
//
//     SceneInterface.EnableSwitchSceneEffect()          -- from Lua: plays the SwitchScene below the map's camera
#pragma once

#include "client/common/components/TransitionEffect.h"
#include "engine/math/Curve.h"
#include "engine/render/image/ImageEffect.h"

namespace client {

// Plays an animated full-screen effect for the change to another scene.
class SwitchScene : public Component {
public:
    Ref<CameraImageEffectAnimatorController> m_CameraImageEffectAnimatorController;
    void EnableEffect() { m_CameraImageEffectAnimatorController->EnableEffect(); }
    BOOST_DESCRIBE_CLASS(SwitchScene, (Component), (m_CameraImageEffectAnimatorController, EnableEffect), (), ())
};

// Makes the picture waver along two curves, and then stops.
class SwitchSceneWithWiggle : public WiggleEffect {
public:
    AnimationCurve speedCurve, amplitudeCurve;
    float speedCurveDuration = 1;  // seconds

    void EnableEffect();  // restarts the effect if it is already playing
    void Awake() override { SetEnabled(false); }
    void Update() override;
    BOOST_DESCRIBE_CLASS(SwitchSceneWithWiggle, (WiggleEffect),
                         (speedCurve, amplitudeCurve, speedCurveDuration, EnableEffect), (), ())

private:
    void TakeValues();
    float m_runTime = 0;
};

}  // namespace client
