#include "client/actor/slots/FadedColours.h"

namespace client {

void FadedColours::Add(Renderer& renderer) {
    static const int tint = PropertyId("_TintColor"), plain = PropertyId("_Color");
    static PropertyBlock block;
    const Material* material = renderer.sharedMaterial();
    if (!material) return;
    const int property = material->HasProperty(tint) ? tint : material->HasProperty(plain) ? plain : 0;
    if (property == 0) return;
    renderer.GetPropertyBlock(block);
    const Color shown = block.Has(property) ? block.GetColor(property) : material->GetColor(property);
    m_MaterialInfos.push_back({&renderer, property, shown});
}

void FadedColours::Show(float share) const {
    static PropertyBlock block;
    for (const Entry& each : m_MaterialInfos) {
        if (!each.renderer) continue;
        Color color = each.shown;
        color.a *= Clamp01(share);
        each.renderer->GetPropertyBlock(block);
        block.SetColor(each.property, color);
        each.renderer->SetPropertyBlock(&block);
    }
}

void FadedColours::Clear() {
    for (const Entry& each : std::exchange(m_MaterialInfos, {}))
        if (each.renderer) each.renderer->SetPropertyBlock(nullptr);
}

}  // namespace client
