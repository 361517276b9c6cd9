#include "client/render/terrain/R4OHeightFogSettings.h"

#include "engine/core/Transform.h"

namespace client {

void R4OHeightFogSettings::RefreshParams() {
    static const int low = PropertyId("_HeightFogLow"), height = PropertyId("_HeightFogHeight");
    fogLow = transform().position().y + fogHeightOffest;
    values_.SetKeyword("_HEIGHT_FOG", heightFog);
    if (!heightFog) return;
    values_.SetFloat(low, fogLow);
    values_.SetFloat(height, fogHeight);
}

void R4OHeightFogSettings::SetEnableHeightFog(bool on) {
    heightFog = on;
    if (activeAndEnabled()) RefreshParams();
}
void R4OHeightFogSettings::SetFogHeightVal(float height) {
    fogHeight = height;
    if (activeAndEnabled()) RefreshParams();
}

}  // namespace client
