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
        parts_.push_back({renderer, renderer->sharedMaterial()});
    if (Same(m_Alpha, 1)) m_CurrentAlpha = 1;
}

void SEFader::Update() {
    if (!Same(m_Alpha, m_CurrentAlpha)) SetFade(m_CurrentAlpha = m_Alpha);
}

void SEFader::SetFade(float fade) {
    const bool hidden = fade <= 0, whole = fade >= 1 || Same(fade, 1);
    hidden_.clear();
    for (const auto& [renderer, material] : std::vector(parts_)) {
        if (!renderer) continue;
        if (hidden)
            ClaimSwitch(hidden_.emplace_back(), *renderer, false);
        else if (whole)
            Restore(*renderer, material.get());
        else if (material)
            Fade(*renderer, material.get(), fade);
    }
}

void SEFader::Restore(Renderer& renderer, Material* found) {
    if (found && found->HasProperty(Ids().alpha))
        renderer.SetPropertyBlock(nullptr);
    else
        renderer.SetSharedMaterial(found);
}

// Sets the opacity of a renderer: if possible with a property block, which keeps the material shared.
void SEFader::Fade(Renderer& renderer, Material* found, float alpha) {
    if (found->HasProperty(Ids().alpha)) {
        PropertyBlock overrides;
        renderer.GetPropertyBlock(overrides);
        overrides.SetFloat(Ids().alpha, alpha);
        renderer.SetPropertyBlock(&overrides);
    } else if (found->HasProperty(Ids().gridAlpha)) {
        renderer.material().EnableKeyword("_ALPHA_GRID");
        renderer.material().SetFloat(Ids().gridAlpha, alpha);
    } else if (Shader* transparent =
                   found->shader() ? ShaderHelper::FindTransparentShader(found->shader()->name()) : nullptr) {
        renderer.material().SetShader(transparent);
        renderer.material().SetFloat(Ids().alpha, alpha);
    }
}

}  // namespace client
