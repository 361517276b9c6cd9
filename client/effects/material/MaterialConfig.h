// Appearances that replace the materials of a whole model: frozen, gilded, made of shadow. Each renderer keeps some of
// its previous values, mostly textures.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/render/Material.h"

namespace client {

struct MaterialConfigData {
    Strong<Material> material;
    // names of textures to keep from the renderer's previous material
    std::vector<std::string> texturesFromMainMaterial;
    int appendMode = 0, searchMode = 0;

    // Returns a copy of `material` for a renderer whose material is `present`.
    Strong<Material> MakeFor(const Material& present) const;
    BOOST_DESCRIBE_CLASS(MaterialConfigData, (), (material, texturesFromMainMaterial, appendMode, searchMode), (), ())
};

class MaterialConfig : public Asset {
public:
    float transitionDuration = 0;
    std::string materialWeightName;  // shader property that receives the progress of the transition
    int affectRenderBody = 0;        // which parts of the model change, as bits of eRenderBody
    std::vector<MaterialConfigData> materialData;

    int materialWeightID() const { return materialWeightName.empty() ? 0 : PropertyId(materialWeightName); }
    const MaterialConfigData* GetMaterial() const;  // returns the first entry whose searchMode is 0, or null
    BOOST_DESCRIBE_CLASS(MaterialConfig, (Asset),
                         (transitionDuration, materialWeightName, affectRenderBody, materialData), (), ())
};

// Contains versions of some material configurations that were made for the renderer on the same object. Each replaces
// the configuration of the same name.
class RendererMaterialConfigRemapping : public Component {
public:
    std::vector<Strong<MaterialConfig>> m_MaterialConfigRemap;
    // returns this renderer's version of `config`, or null if there is none
    const MaterialConfig* Remap(const MaterialConfig& config) const;
    BOOST_DESCRIBE_CLASS(RendererMaterialConfigRemapping, (Component), (m_MaterialConfigRemap), (), ())
};

// Additional shader values for the material configurations with the given names.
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
