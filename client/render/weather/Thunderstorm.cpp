#include "client/render/weather/Thunderstorm.h"

#include "client/render/weather/R4OEnvironmentV2.h"
#include "client/render/weather/R4ORainV2.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"

namespace client {

void R4OLightning::Start() {
    if (!m_RainV2) m_RainV2 = sceneObject().GetComponentInParent<R4ORainV2>(true);
    if (!m_R4OEnvironmentV2) m_R4OEnvironmentV2 = sceneObject().GetComponentInParent<R4OEnvironmentV2>(true);
    EndLightening();
}

void R4OLightning::EndLightening() {
    if (m_LightningCurveArray.empty()) return;
    m_LightningCurveArrayIndex = size_t(Random::Shared().Range(0, int(m_LightningCurveArray.size())));
    const LightningCurve& next = m_LightningCurveArray[m_LightningCurveArrayIndex];
    m_RandomWait = Random::Shared().Range(m_RandomWaitMin, m_RandomWaitMax);
    m_Duration = Random::Shared().Range(next.rangeMin, next.rangeMax);
    m_WaitTimePassed = m_TimePassed = 0;
    values_.SetKeyword("R4O_LIGHTNING", false);
}

void R4OLightning::SetLightning(float power) {
    static const int light = PropertyId("R4O_LightningDirectionGloss");
    m_LightnDirectionGloss.w = power;
    values_.SetKeyword("R4O_LIGHTNING", true);
    values_.SetVector(light, m_LightnDirectionGloss);
}

void R4OLightning::Test() {
    m_WaitTimePassed = std::numeric_limits<float>::max();
}

void R4OLightning::LateUpdate() {
    if (m_LightningCurveArrayIndex >= m_LightningCurveArray.size()) return;
    if (!m_RainV2 || m_RainV2->m_Rain < 0.01f) {
        if (m_TimePassed > 0) EndLightening();  // the rain has stopped during a flash
        return;
    }
    m_WaitTimePassed += Time::delta();
    if (m_WaitTimePassed < m_RandomWait) return;
    m_TimePassed += Time::delta();
    const LightningCurve& flash = m_LightningCurveArray[m_LightningCurveArrayIndex];
    const float t = m_Duration > 0 ? m_TimePassed / m_Duration : 2;
    SetLightning(flash.powerCurve.Evaluate(t) * flash.powerScale);
    if (t > 1) EndLightening();
}

void Thunder::Open() {
    IsOpenThunder = true;
    m_StartTime = Time::exactTime();
    values_.SetKeyword("LIGHTNING_ON", true);
    values_.SetVector("_GlobalDiffLightDir", DiffuseDir);
    values_.SetColor("_GlobalDiffLightColor", DiffuseColor);
}
void Thunder::Close() {
    IsOpenThunder = false;
    values_.Release();
}

void Thunder::Update() {
    static const int light = PropertyId("_GlobalDiffLightColor");
    if (!IsOpenThunder || lightningCurve.keys.empty()) return;
    const float power = lightningCurve.Evaluate(float(Time::exactTime() - m_StartTime));
    DiffuseColor = {power, power, power, power};
    values_.SetColor(light, DiffuseColor);
}

}  // namespace client
