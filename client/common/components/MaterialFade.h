// Fades all materials of a renderer together. A profile for each material describes how it fades.
#pragma once

#include "client/common/components/RendererRuntimeProperty.h"

namespace client {

// Describes how a material fades. A data asset that renderers share.
class MaterialFadeProfile : public Asset {
public:
    enum class Mode {
        Alpha = 0,
        Color = 1,
        ColorAlpha = 2,
        DontCare = 3
    };  // ColorAlpha fades only the alpha value of the colour
    BOOST_DESCRIBE_NESTED_ENUM(Mode, Alpha, Color, ColorAlpha, DontCare)

    Mode m_Mode = Mode::Alpha;
    Strong<Shader> m_SourceShader;  // the shader for which the profile is meant; only `IsMatch` compares it
    std::string m_NameStringRegex;  // regular expression for the materials' names, in lower case; may be empty
    Strong<Shader> m_FadeShader;    // replaces the material's shader during the fade; may be null
    std::string m_FadeKeyword;
    std::string m_AlphaPropName;
    float m_Alpha = 0;  // the alpha value when faded out
    Color m_Color{1, 1, 1, 1};

    int alphaPropID() const { return PropertyId(m_AlphaPropName); }
    bool IsMatch(const Material& material) const;

    BOOST_DESCRIBE_CLASS(MaterialFadeProfile, (Asset),
                         (m_Mode, m_SourceShader, m_NameStringRegex, m_FadeShader, m_FadeKeyword, m_AlphaPropName,
                          m_Alpha, m_Color),
                         (), ())
};

struct MaterialFadeProfileSetting {
    Strong<MaterialFadeProfile> profile;
    bool enabled = true;
};
BOOST_DESCRIBE_STRUCT(MaterialFadeProfileSetting, (), (profile, enabled))

// Fades a single material.
class MaterialFadeRunner {
public:
    MaterialFadeRunner(const Material& material, MaterialFadeProfile& profile);
    void BeforeFade(Material& material);
    void Fadeout(Material& material, float t) const { material.SetVector(property_, Lerp(current_, hidden_, t)); }
    void Fadein(Material& material, float t) const { material.SetVector(property_, Lerp(current_, normal_, t)); }

private:
    Strong<MaterialFadeProfile> profile_;
    int property_;
    Vec4 hidden_, normal_, current_;
};

class MaterialFadeProerty : public RendererRuntimeProperty {
public:
    // one profile for each material of the renderer, in the same order
    std::vector<MaterialFadeProfileSetting> m_Profiles;

    // Prepares the materials for the fade. Returns true if at least one of them can be faded.
    bool DOIntialize() override;
    void DODefault() override { m_renderer->SetSharedMaterials(m_SharedMaterials); }
    void ChangeValue(float t) override;
    void OnBeforeFade(bool change) override;

    BOOST_DESCRIBE_CLASS(MaterialFadeProerty, (RendererRuntimeProperty), (m_Profiles), (), ())

private:
    void ForEachRunner(const std::function<void(MaterialFadeRunner&, Material&)>& use);

    std::vector<std::optional<MaterialFadeRunner>> runners_;
    Materials m_SharedMaterials, m_Materials;  // the original materials, and the copies that are faded
    bool m_Fadeout = false;
};

}  // namespace client
