#include "client/render/weather/SkyComponents.h"

#include "engine/core/Time.h"

namespace client {

void R4OCloud::SetParams() {
    values_.SetKeyword("R4O_CLOUD", true);
    values_.SetVector("_R4O_CloudParam", m_CloudParam);
    values_.SetFloat("_R4O_CloudWeight", m_CloudWeight);
    values_.SetTexture("_R4O_CloudTex", m_CloudTex.get());
}

void R4OSnow::SetParams() {
    values_.SetKeyword("R4O_OVERLAYER_SNOW", true);
    values_.SetTexture("_SnowTexture", m_SnowTexture.get());
    values_.SetFloat("_SnowGlobalIntensity", m_SnowGlobalIntensity);
}

void R4OCausticsTextureUpdate::ChangeCausticsAnimationTexture() {
    values_.SetTexture("_CausticsAnimationTexture", m_CausticsAnimationTexture.get());
}

void R4OCausticsTextureUpdate::Update() {
    static const int place = PropertyId("causticsOffsetAndScale"),
                     channel = PropertyId("causticsAnimationColorChannel");
    constexpr int frames = 48, perChannel = 16;
    const int cell = causticsAnimationFrame % perChannel, chosen = causticsAnimationFrame / perChannel;
    values_.SetVector(place, {float(cell % 4) * 0.25f, float(cell / 4) * 0.25f, 0.25f, 0.25f});
    values_.SetVector(channel, {chosen == 0 ? 1.0f : 0, chosen == 1 ? 1.0f : 0, chosen == 2 ? 1.0f : 0, 0});
    causticsAnimationTime += m_TimeScaleCurve.Evaluate(Time::time()) * m_TimeScale * Time::delta();
    if (causticsAnimationTime < 0.04f) return;
    causticsAnimationTime = 0;
    causticsAnimationFrame = (causticsAnimationFrame + 1) % frames;
}

}  // namespace client
