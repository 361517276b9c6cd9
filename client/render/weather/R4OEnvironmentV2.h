// A map's ambient tint, which gets darker when it rains. If a map has several, such as one for the day and one for the
// night, the one that was activated last applies. Sits on the map's weather object, which is deactivated by quality
// tiers without weather; the tint stays, since otherwise it would be day on a map where it is night.
#pragma once

#include "client/render/shader/GlobalShaderValues.h"
#include "engine/core/Claimed.h"
#include "engine/core/Component.h"

namespace client {

class R4OEnvironmentV2 : public Component {
public:
    Color AmbientColor = Color::white;
    float AmbientIntensity = 1;

    static R4OEnvironmentV2* instance() { return s_Instance.get(); }
    static void ShowWeather(bool enableWeather);

    Claimed<float> weatherAmbient{1, {this, &R4OEnvironmentV2::WeatherChanged}};
    void UpdateValue();

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { values_.Release(); }

    BOOST_DESCRIBE_CLASS(R4OEnvironmentV2, (Component), (AmbientColor, AmbientIntensity, UpdateValue), (), ())

private:
    void WeatherChanged(const float&) {
        if (!values_.isEmpty()) UpdateValue();  // rain that ends after the tint was released mustn't bring it back
    }
    static inline Ref<R4OEnvironmentV2> s_Instance;
    bool isHiddenByTier_ = false;
    GlobalShaderValues values_;
};

// The predecessor of R4OEnvironmentV2, which older maps still use: a constant tint.
class R4OEnvironment : public Component {
public:
    Color AmbientColor = Color::white;
    float AmbientIntensity = 1;
    void OnEnable() override;
    void OnDisable() override { values_.Release(); }
    BOOST_DESCRIBE_CLASS(R4OEnvironment, (Component), (AmbientColor, AmbientIntensity), (), ())

private:
    GlobalShaderValues values_;
};

}  // namespace client
