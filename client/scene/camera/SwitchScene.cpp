#include "client/scene/camera/SwitchScene.h"

#include "engine/core/Time.h"

namespace client {

void SwitchSceneWithWiggle::EnableEffect() {
    m_runTime = 0;
    TakeValues();
    SetEnabled(true);
}

void SwitchSceneWithWiggle::Update() {
    WiggleEffect::Update();
    m_runTime += Time::delta();
    if (m_runTime > speedCurveDuration) return SetEnabled(false);
    TakeValues();
}

void SwitchSceneWithWiggle::TakeValues() {
    speed = speedCurve.Evaluate(m_runTime);
    amplitude = amplitudeCurve.Evaluate(m_runTime);
}

}  // namespace client
