#include "client/render/quality/R4OQualitySettings.h"

namespace client {

bool R4OQualitySettings::enablePostEffect() const {
    return m_EnablePostEffect && Global::temperatureSettings().enablePostEffect;
}

bool R4OQualitySettings::enableColorGrading() const {
    return m_EnableColorGrading && Global::temperatureSettings().enableColorGrading;
}

bool R4OQualitySettings::enableWiggle() const {
    return m_EnableWiggle && Global::temperatureSettings().enableWiggle;
}

bool R4OQualitySettings::enableProjectiveShadowMap() const {
    return m_EnableProjectiveShadowMap && Global::temperatureSettings().enableProjectiveShadowMap;
}

float R4OQualitySettings::farClipPlanePercent() const {
    return std::min(m_FarClipPlanePercent, Global::temperatureSettings().farClipPlanePercent);
}

void R4OQualitySettings::CheckVegetationLodSparse() {
    for (int* sparse : {&vegetationLodSparse1, &vegetationLodSparse2, &vegetationLodSparse3})
        if (*sparse == 1) *sparse = 0;
}

}  // namespace client
