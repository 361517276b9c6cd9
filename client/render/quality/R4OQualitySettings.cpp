#include "client/render/quality/R4OQualitySettings.h"

#include "client/render/quality/R4OQualityGlobalSettings.h"

namespace client {

// The value 1 would leave out every plant, so it is treated as 0.
void R4OQualitySettings::CheckVegetationLodSparse() {
    for (int* sparse : {&vegetationLodSparse1, &vegetationLodSparse2, &vegetationLodSparse3})
        if (*sparse == 1) *sparse = 0;
}

// ---- settings limited by both the tier and the device's temperature

bool R4OQualitySettings::enablePostEffect() const {
    return m_EnablePostEffect && R4OQualityGlobalSettings::temperatureSettings().enablePostEffect;
}

bool R4OQualitySettings::enableColorGrading() const {
    return m_EnableColorGrading && R4OQualityGlobalSettings::temperatureSettings().enableColorGrading;
}

bool R4OQualitySettings::enableWiggle() const {
    return m_EnableWiggle && R4OQualityGlobalSettings::temperatureSettings().enableWiggle;
}

bool R4OQualitySettings::enableProjectiveShadowMap() const {
    return m_EnableProjectiveShadowMap && R4OQualityGlobalSettings::temperatureSettings().enableProjectiveShadowMap;
}

float R4OQualitySettings::farClipPlanePercent() const {
    return std::min(m_FarClipPlanePercent, R4OQualityGlobalSettings::temperatureSettings().farClipPlanePercent);
}

}  // namespace client
