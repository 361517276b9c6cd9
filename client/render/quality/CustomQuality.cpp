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
    using Members = boost::describe::describe_members<QualityLevel, boost::describe::mod_public>;
    boost::mp11::mp_for_each<Members>([&](auto member) {
        text += fmt::format("\t{} : {}\n", member.name, WriteJson(Quality::current().*member.pointer));
    });
}
void CustomQuality::PrintQualitySettingsProperty() {
    std::string text;
    GetQualitySettingsProperty(text);
    LogWarning("{}", text);
}

void QualitySettingsDefault::CreateFromText(std::string_view jsonContent) {
    Release();
    ReadJson(jsonContent, Instance(), "the quality settings");
}
void QualitySettingsDefault::Restore() {
    const size_t level = size_t(Quality::level());
    if (level >= qualitySettingsDefaultData.size()) return;
    const int bones = qualitySettingsDefaultData[level].skinWeights;
    Quality::current().skinWeights = bones > 2 ? SkinQuality::Bone4 : SkinQuality(bones);
}

}  // namespace client
