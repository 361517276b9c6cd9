/*
 * Gives a graphic its own copy of the source material, starts the fields with that material's
 * values and writes them into the copy in every Update.
 */
#include "client/gui/blur/CSGUIRenderTextureBurn.h"

namespace client {

// Init reads and Update writes through this table, so another float property needs just a field
// and an entry here.
const std::array<CSGUIRenderTextureBurn::Value, 5> CSGUIRenderTextureBurn::values{
    {{"_LineWidth", &CSGUIRenderTextureBurn::m_LineWidth},
     {"_SmokeLineWidth", &CSGUIRenderTextureBurn::m_SmokeLineWidth},
     {"_BurnAmount", &CSGUIRenderTextureBurn::m_BurnAmount},
     {"_BurnIntensity", &CSGUIRenderTextureBurn::m_BurnIntensity},
     {"_BurnSmokeIntensity", &CSGUIRenderTextureBurn::m_BurnSmokeIntensity}}};

void CSGUIRenderTextureBurn::Init() {
    if (!m_TargetGraphic) m_TargetGraphic = GetComponent<Graphic>();
    if (!m_SrcMaterial || !m_TargetGraphic) return;
    // When enabled again, keeps the copy in use; otherwise the fields would fall back to the
    // source's values.
    if (m_TargetMaterial && m_TargetGraphic->material() == m_TargetMaterial.get()) return;
    m_Color = m_SrcMaterial->GetColor("_Color");
    for (const Value& value : values) this->*value.field = m_SrcMaterial->GetFloat(value.property);
    m_TargetMaterial = m_SrcMaterial->Copy();
    m_TargetGraphic->SetMaterial(m_TargetMaterial.get());
}

void CSGUIRenderTextureBurn::Update() {
    if (!m_TargetMaterial) return;
    m_TargetMaterial->SetColor("_Color", m_Color);
    for (const Value& value : values) m_TargetMaterial->SetFloat(value.property, this->*value.field);
}

}  // namespace client
