#include "client/render/quality/R4OQualityGlobalSettings.h"

#include "engine/platform/Application.h"

namespace client {

R4OQualitySettings& R4OQualityGlobalSettings::currentSetting() {
    static R4OQualitySettings plain;
    return currentSetting_ ? *currentSetting_ : plain;
}

void R4OQualityGlobalSettings::SetTargetFrameRate(int frameRate) {
    Application::targetFrameRate = frameRate;
}

}  // namespace client
