#include "client/actor/slots/FadedColours.h"

#include "client/render/MaterialPropertyBlockUtlis.h"

namespace client {

void FadedColours::Add(Renderer& renderer) {
    static const int tint = PropertyId("_TintColor"), plain = PropertyId("_Color");
    const Material* material = renderer.sharedMaterial();
    if (!material) return;
    const int property = material->HasProperty(tint) ? tint : material->HasProperty(plain) ? plain : 0;
    if (property == 0) return;
    PropertyBlock& block = MaterialPropertyBlockUtlis::emptyMaterialPropertyBlock();
    renderer.GetPropertyBlock(block);
    std::unique_ptr<MaterialPropertyBlockColor> fade = MaterialPropertyBlockColor::Get();
    fade->renderer = &renderer;
    fade->nameId = property;
    fade->endColor = block.Has(property) ? block.GetColor(property) : material->GetColor(property);
    fade->startColor = fade->endColor.withAlpha(0);
    m_MaterialInfos.push_back(std::move(fade));
}

void FadedColours::Show(float share) const {
    for (const auto& each : m_MaterialInfos)
        each->SetLerpColor(MaterialPropertyBlockUtlis::emptyMaterialPropertyBlock(), share);
}

void FadedColours::Clear() {
    for (auto& each : std::exchange(m_MaterialInfos, {})) {
        if (each->renderer) each->renderer->SetPropertyBlock(nullptr);
        MaterialPropertyBlockColor::Recycle(std::move(each));
    }
}

}  // namespace client
