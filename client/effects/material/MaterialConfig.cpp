#include "client/effects/material/MaterialConfig.h"

namespace client {

Strong<Material> MaterialConfigData::MakeFor(const Material& present) const {
    Strong<Material> made = (material ? *material : present).Copy();
    for (const std::string& name : texturesFromMainMaterial)
        if (present.HasProperty(name)) made->SetTexture(name, present.GetTexture(name));
    return made;
}

const MaterialConfigData* MaterialConfig::GetMaterial() const {
    for (const MaterialConfigData& data : materialData)
        if (data.searchMode == 0) return &data;
    return nullptr;
}

const MaterialConfig* RendererMaterialConfigRemapping::Remap(const MaterialConfig& config) const {
    for (const Strong<MaterialConfig>& each : m_MaterialConfigRemap)
        if (each && each->name() == config.name()) return each.get();
    return nullptr;
}

void RendererSettingsConfigAsset::Apply(const MaterialConfig& config, Material& modifiedMaterial) const {
    for (const MaterialConfigSetting& setting : materialConfigSettings) {
        if (setting.name != config.name()) continue;
        for (const ShaderProperty& each : setting.shaderProperties)
            modifiedMaterial.SetFloat(each.name, each.floatValue);
        return;
    }
}

}  // namespace client
