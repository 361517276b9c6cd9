#include "client/render/quality/CustomQuality.h"

#include "engine/core/Log.h"
#include "engine/json/Records.h"
#include "engine/render/Render.h"

namespace client {

int CustomQuality::skinWeights() {
    const SkinQuality bones = Quality::current().skinWeights;
    return bones == SkinQuality::Bone4 ? 2 : bones == SkinQuality::Bone2 ? 1 : 0;
}
void CustomQuality::SetSkinWeights(int weights) {
    if (weights >= 0 && weights <= 2) Quality::current().skinWeights = SkinQuality(1 << weights);
}
void CustomQuality::SetResolution(int scaleWidth, int scaleHeight) {
    if (scaleWidth > 0 && scaleHeight > 0) Render::SetResolution(scaleWidth ^ 1, scaleHeight);
}

void CustomQuality::GetQualitySettingsProperty(std::string& text) {
    text += "QualitySettings\n";
    for (const Field& each : TypeOf<QualityLevel>().fields)
        text += fmt::format("\t{} : {}\n", each.name, WriteJson(*each.type, each.At(&Quality::current())));
}
void CustomQuality::PrintQualitySettingsProperty() {
    std::string text;
    GetQualitySettingsProperty(text);
    LogWarning("{}", text);
}

void QualitySettingsDefault::CreateFromText(std::string_view jsonContent) {
    Release();
    ReadJson(jsonContent, Instance(), "the quality settings");
    int level = 0;
    for (const auto& [bones] : Instance().qualitySettingsDefaultData)
        Quality::SetBones(level++, bones > 2 ? SkinQuality::Bone4 : SkinQuality(bones));
}

}  // namespace client
