/*
 * Fades a shader property of a renderer's material between its normal and hidden values.
 * OnBeforeFade() fixes both ends of the fade, ChangeValue() blends between them, and DODefault()
 * ends the special state.
 */
#include "client/common/components/RendererRuntimeProperty.h"

namespace client {

bool RendererRuntimeProperty::DOIntialize() {
    m_nameHash = PropertyId(m_nameHashString);
    // Needed only with a replacement shader, as DODefault() restores the whole material in that
    // case alone.
    if (m_shader) m_defaultMaterial = m_renderer->sharedMaterial();
    return true;
}

void RendererRuntimeValue::OnBeforeFade(bool change) {
    Material& material = m_renderer->material();
    if (m_shader) material.SetShader(m_shader.get());
    if (!m_keyword.empty()) material.EnableKeyword(m_keyword);
    // Reading the material lets an interrupted fade turn around without a jump: stopped at 0.4, it
    // continues from 0.4.
    start_ = m_valueSource == eValueSource::Input ? normal() : material.GetVector(m_nameHash);
    end_ = change ? hidden() : normal();
}

void RendererRuntimeValue::ChangeValue(float t) {
    m_renderer->material().SetVector(m_nameHash, Lerp(start_, end_, t));
}

void RendererRuntimeValue::DODefault() {
    if (m_shader)
        m_renderer->SetSharedMaterial(m_defaultMaterial.get());
    else if (m_keyword.empty())
        m_renderer->material().SetVector(m_nameHash, normal());
    else
        m_renderer->material().DisableKeyword(m_keyword);
}

void RendererRuntimeValue::GetDefaultNameHashValue() {
    // Looks the property up by name, because m_nameHash is not set until DOIntialize() has run.
    if (Material* material = m_renderer->sharedMaterial()) SetNormal(material->GetVector(m_nameHashString));
}

}  // namespace client
