#include "client/render/weather/Thunder.h"

#include "engine/core/Time.h"
#include "engine/render/Shader.h"

namespace client {

static const char* const keyword = "LIGHTNING_ON";

void Thunder::Open() {
    IsOpenThunder = true;
    m_StartTime = Time::exactTime();
    Shader::globals().SetVector("_GlobalDiffLightDir", DiffuseDir);
    Shader::globals().SetColor("_GlobalDiffLightColor", DiffuseColor);
    Shader::EnableKeyword(keyword);
}
void Thunder::Close() {
    IsOpenThunder = false;
    Shader::DisableKeyword(keyword);
}

void Thunder::Update() {
    if (lightningCurve.keys.empty()) return;
    const float light = lightningCurve.Evaluate(float(Time::exactTime() - m_StartTime));
    DiffuseColor = {light, light, light, light};
    Shader::globals().SetColor("_GlobalDiffLightColor", DiffuseColor);
}

}  // namespace client
