// Two kinds of lightning. `R4OLightning` flashes at random intervals while it rains. `Thunder` follows a brightness
// curve, which begins when Open() is called.
#pragma once

#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/Component.h"
#include "engine/math/Curve.h"

namespace client {

class R4OEnvironmentV2;
class R4ORainV2;

class R4OLightning : public Component {
public:
    struct LightningCurve {
        float rangeMin = 1, rangeMax = 2;  // duration of a flash in seconds
        float powerScale = 1;
        AnimationCurve powerCurve;  // brightness over the flash's duration, 0 to 1
        BOOST_DESCRIBE_CLASS(LightningCurve, (), (rangeMin, rangeMax, powerScale, powerCurve), (), ())
    };
    std::vector<LightningCurve> m_LightningCurveArray;
    float m_RandomWaitMin = 2, m_RandomWaitMax = 5;
    Ref<R4ORainV2> m_RainV2;                   // found in a parent object if not set
    Ref<R4OEnvironmentV2> m_R4OEnvironmentV2;  // found in a parent object if not set
    Vec4 m_LightnDirectionGloss{0, 1, 0, 1};   // xyz: the direction that the light comes from; w: brightness

    float Lightning() const { return m_LightnDirectionGloss.w; }
    void SetLightning(float power);
    void Test();  // triggers the next flash immediately

    void Start() override;
    void OnDisable() override { values_.Release(); }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(R4OLightning, (Component),
                         (m_LightningCurveArray, m_RandomWaitMin, m_RandomWaitMax, m_RainV2, m_R4OEnvironmentV2,
                          m_LightnDirectionGloss, Test),
                         (), ())

private:
    void EndLightening();

    size_t m_LightningCurveArrayIndex = 0;
    float m_RandomWait = 0, m_WaitTimePassed = 0, m_Duration = 0, m_TimePassed = 0;
    GlobalShaderValues values_;
};

class Thunder : public Component {
public:
    Vec4 DiffuseDir{0, 1, 0, 0};
    Color DiffuseColor{0, 0, 0, 1};
    AnimationCurve lightningCurve;  // brightness over the seconds since Open()
    bool IsOpenThunder = false;

    void Open();
    void Close();
    void OnEnable() override { Open(); }
    void OnDisable() override { Close(); }
    void Update() override;

    BOOST_DESCRIBE_CLASS(Thunder, (Component), (DiffuseDir, DiffuseColor, lightningCurve, Open, Close), (), ())

private:
    double m_StartTime = 0;
    GlobalShaderValues values_;
};

}  // namespace client
