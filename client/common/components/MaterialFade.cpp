#include "client/common/components/MaterialFade.h"

#include "engine/text/Regex.h"
#include "engine/text/Text.h"

namespace client {

bool MaterialFadeProfile::IsMatch(const Material& material) const {
    if (material.shader() != m_SourceShader.get()) return false;
    return m_NameStringRegex.empty() || Regex::Cached(m_NameStringRegex)->IsMatch(ToLower(material.name()));
}

MaterialFadeRunner::MaterialFadeRunner(const Material& material, MaterialFadeProfile& profile)
    : profile_(&profile), property_(profile.alphaPropID()) {
    const bool alpha = profile.m_Mode == MaterialFadeProfile::Mode::Alpha;
    hidden_ = alpha ? Vec4{profile.m_Alpha} : profile.m_Color.vec4();
    normal_ = alpha && !material.HasProperty(property_) ? Vec4{1} : material.GetVector(property_);
}

void MaterialFadeRunner::BeforeFade(Material& material) {
    if (profile_->m_FadeShader) material.SetShader(profile_->m_FadeShader.get());
    if (!profile_->m_FadeKeyword.empty()) material.EnableKeyword(profile_->m_FadeKeyword);
    current_ = material.GetVector(property_);
    if (profile_->m_Mode == MaterialFadeProfile::Mode::ColorAlpha)
        hidden_ = {current_.x, current_.y, current_.z, hidden_.w};
}

bool MaterialFadeProerty::DOIntialize() {
    m_SharedMaterials = m_renderer->sharedMaterials();
    if (runners_.empty()) {
        runners_.resize(std::min(m_Profiles.size(), m_SharedMaterials.size()));
        for (size_t i = 0; i < runners_.size(); ++i) {
            MaterialFadeProfile* profile = m_Profiles[i].profile.get();
            if (m_Profiles[i].enabled && profile && profile->m_Mode != MaterialFadeProfile::Mode::DontCare &&
                m_SharedMaterials[i])
                runners_[i].emplace(*m_SharedMaterials[i], *profile);
        }
    }
    return std::any_of(runners_.begin(), runners_.end(), [](auto& runner) { return runner.has_value(); });
}

void MaterialFadeProerty::OnBeforeFade(bool change) {
    if (m_Materials.empty()) m_Materials = m_renderer->materials();
    m_renderer->SetSharedMaterials(m_Materials);
    m_Fadeout = change;
    ForEachRunner([](MaterialFadeRunner& runner, Material& material) { runner.BeforeFade(material); });
}

void MaterialFadeProerty::ChangeValue(float t) {
    ForEachRunner([&](MaterialFadeRunner& runner, Material& material) {
        m_Fadeout ? runner.Fadeout(material, t) : runner.Fadein(material, t);
    });
}

// Calls `use` for each runner and its material. Skips runners whose material no longer exists.
void MaterialFadeProerty::ForEachRunner(const std::function<void(MaterialFadeRunner&, Material&)>& use) {
    for (size_t i = 0; i < std::min(runners_.size(), m_Materials.size()); ++i)
        if (runners_[i] && m_Materials[i]) use(*runners_[i], *m_Materials[i]);
}

}  // namespace client
