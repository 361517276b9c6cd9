// Whole looks for a body: frozen, gilded, made of shadow. Each renderer keeps what the look says it shall, mostly its
// pictures.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/render/Material.h"

namespace client {

struct MaterialConfigData {
    Strong<Material> material;
    std::vector<std::string> texturesFromMainMaterial;  // kept from what the renderer had
    int appendMode = 0, searchMode = 0;

    // A copy of the material for a renderer that has `present`.
    Strong<Material> MakeFor(const Material& present) const;
    BOOST_DESCRIBE_CLASS(MaterialConfigData, (), (material, texturesFromMainMaterial, appendMode, searchMode), (), ())
};

class MaterialConfig : public Asset {
public:
    float transitionDuration = 0;
    std::string materialWeightName;  // the shader value that tells how far it has come
    int affectRenderBody = 0;        // bits of eRenderBody
    std::vector<MaterialConfigData> materialData;

    int materialWeightID() const { return materialWeightName.empty() ? 0 : PropertyId(materialWeightName); }
    const MaterialConfigData* GetMaterial() const;  // none without any
    BOOST_DESCRIBE_CLASS(MaterialConfig, (Asset),
                         (transitionDuration, materialWeightName, affectRenderBody, materialData), (), ())
};

// Beside a renderer that wears some looks in its own way.
class RendererMaterialConfigRemapping : public Component {
public:
    std::vector<Strong<MaterialConfig>> m_MaterialConfigRemap;
    const MaterialConfig* Remap(const MaterialConfig& config) const;  // none: as others do
    BOOST_DESCRIBE_CLASS(RendererMaterialConfigRemapping, (Component), (m_MaterialConfigRemap), (), ())
};

// Values that single looks get beside their own.
class RendererSettingsConfigAsset : public Asset {
public:
    struct ShaderProperty {
        std::string name;
        float floatValue = 0;
    };
    struct MaterialConfigSetting {
        std::string name;
        std::vector<ShaderProperty> shaderProperties;
    };
    std::vector<MaterialConfigSetting> materialConfigSettings;

    void Apply(const MaterialConfig& config, Material& modifiedMaterial) const;
    BOOST_DESCRIBE_CLASS(RendererSettingsConfigAsset, (Asset), (materialConfigSettings), (), ())
};
BOOST_DESCRIBE_STRUCT(RendererSettingsConfigAsset::ShaderProperty, (), (name, floatValue))
BOOST_DESCRIBE_STRUCT(RendererSettingsConfigAsset::MaterialConfigSetting, (), (name, shaderProperties))

}  // namespace client
