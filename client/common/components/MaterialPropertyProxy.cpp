#include "client/common/components/MaterialPropertyProxy.h"

namespace client {

void MaterialPropertyProxy::InitialzeMaterial() {
    if (!m_UseMaterialInstance) {
        m_AnimatedMaterial = m_TargetMaterial;
    } else if (!m_TargetMaterialInstance) {
        if (!m_AnimatedMaterial) m_AnimatedMaterial = m_TargetMaterial;
        if (m_AnimatedMaterial) m_AnimatedMaterial = m_TargetMaterialInstance = m_AnimatedMaterial->Copy();
    }
}

void MaterialPropertyProxy::OnInstanceMaterialCreate() {
    m_TargetMaterialInstance = nullptr;
    InitialzeMaterial();
}

void MaterialPropertyProxy::OnMaterialChange() {
    InitialzeMaterial();
    InitProperty();
}

void MaterialPropertyProxy::Resolve(std::vector<int>& ids, std::initializer_list<const std::string*> names) {
    size_t slot = 0;
    for (const std::string* name : names) {
        if (name->empty()) return;
        ids.resize(std::max(ids.size(), slot + 1));
        ids[slot++] = PropertyId(*name);
    }
}

void MaterialPropertyProxy::InitProperty() {
    Resolve(floats_, {&m_FloatPropertyName0, &m_FloatPropertyName1, &m_FloatPropertyName2, &m_FloatPropertyName3,
                      &m_FloatPropertyName4, &m_FloatPropertyName5, &m_FloatPropertyName6, &m_FloatPropertyName7});
}

void MaterialPropertyProxy::UpdateProps() {
    if (!m_AnimatedMaterial) return;
    const float values[] = {m_FloatProperty0, m_FloatProperty1, m_FloatProperty2, m_FloatProperty3,
                            m_FloatProperty4, m_FloatProperty5, m_FloatProperty6, m_FloatProperty7};
    for (size_t i = 0; i < floats_.size(); ++i) m_AnimatedMaterial->SetFloat(floats_[i], values[i]);
}

void MaterialPropertyProxy::Awake() {
    OnMaterialChange();
}

void MaterialPropertyProxy::OnDestroy() {
    if (m_TargetMaterialInstance) DestroyImmediate(*m_TargetMaterialInstance);
}

void MaterialPropertyAdvanceProxy::InitProperty() {
    MaterialPropertyProxy::InitProperty();
    Resolve(colors_, {&m_ColorPropertyName0, &m_ColorPropertyName1, &m_ColorPropertyName2, &m_ColorPropertyName3});
    Resolve(vectors_, {&m_VectorPropertyName0, &m_VectorPropertyName1, &m_VectorPropertyName2, &m_VectorPropertyName3,
                       &m_VectorPropertyName4});
}

void MaterialPropertyAdvanceProxy::UpdateProps() {
    MaterialPropertyProxy::UpdateProps();
    if (!m_AnimatedMaterial) return;
    const Color colors[] = {m_ColorProperty0, m_ColorProperty1, m_ColorProperty2, m_ColorProperty3};
    for (size_t i = 0; i < colors_.size(); ++i) m_AnimatedMaterial->SetColor(colors_[i], colors[i]);
    const Vec4 vectors[] = {m_VectorProperty0, m_VectorProperty1, m_VectorProperty2, m_VectorProperty3,
                            m_VectorProperty4};
    for (size_t i = 0; i < vectors_.size(); ++i) m_AnimatedMaterial->SetVector(vectors_[i], vectors[i]);
}

}  // namespace client
