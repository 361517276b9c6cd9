#include "client/scene/objects/SEFader.h"

#include "client/render/shader/ShaderHelper.h"

namespace client {
namespace {

struct Properties {
    int alpha = PropertyId("_Alpha"), gridAlpha = PropertyId("_gridAlpha");
};
const Properties& Ids() {
    static const Properties ids;
    return ids;
}

bool Same(float a, float b) {
    return std::abs(a - b) <= 1e-6f * std::max(std::abs(a), std::abs(b));
}

}  // namespace

void SEFader::Awake() {
    if (!m_Target) m_Target = &transform();
    for (Renderer* renderer : m_Target->sceneObject().GetComponentsInChildren<Renderer>(true))
        parts_.push_back({renderer, renderer->sharedMaterials()});
    if (Same(m_Alpha, 1)) m_CurrentAlpha = 1;
}

void SEFader::Update() {
    if (!Same(m_Alpha, m_CurrentAlpha)) SetFade(m_CurrentAlpha = m_Alpha);
}

void SEFader::SetFade(float fade) {
    const bool hidden = fade <= 0, whole = fade >= 1 || Same(fade, 1);
    hidden_.clear();
    for (const auto& [renderer, materials] : std::vector(parts_)) {
        if (!renderer) continue;
        if (hidden)
            ClaimSwitch(hidden_.emplace_back(), *renderer, false);
        else if (whole)
            Restore(*renderer, materials);
        else
            Fade(*renderer, materials, fade);
    }
}

static bool HasAlpha(const Strong<Material>& material) {
    return material && material->HasProperty(Ids().alpha);
}

void SEFader::Restore(Renderer& renderer, const Materials& found) {
    if (std::ranges::any_of(found, HasAlpha)) renderer.SetPropertyBlock(nullptr);
    if (!std::ranges::all_of(found, HasAlpha)) renderer.SetSharedMaterials(found);
}

// Sets the opacity of a renderer: where possible with a property block, which keeps the materials shared.
void SEFader::Fade(Renderer& renderer, const Materials& found, float alpha) {
    if (std::ranges::any_of(found, HasAlpha)) {
        PropertyBlock overrides;
        renderer.GetPropertyBlock(overrides);
        overrides.SetFloat(Ids().alpha, alpha);
        renderer.SetPropertyBlock(&overrides);
    }
    const Materials now = renderer.sharedMaterials();  // another level of detail may have fewer
    for (size_t i = 0; i < std::min(found.size(), now.size()); ++i) {
        if (!found[i] || !now[i] || HasAlpha(found[i])) continue;
        if (found[i]->HasProperty(Ids().gridAlpha)) {
            const Strong<Material> own = renderer.materials()[i];
            own->EnableKeyword("_ALPHA_GRID");
            own->SetFloat(Ids().gridAlpha, alpha);
        } else if (Shader* transparent =
                       found[i]->shader() ? ShaderHelper::FindTransparentShader(found[i]->shader()->name()) : nullptr) {
            const Strong<Material> own = renderer.materials()[i];
            own->SetShader(transparent);
            own->SetFloat(Ids().alpha, alpha);
        }
    }
}

}  // namespace client
