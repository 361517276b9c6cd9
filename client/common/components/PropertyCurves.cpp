/*
 * Samples curves at the current game time and writes the values to one renderer's property block
 * or to the global shader properties.
 */
#include "client/common/components/PropertyCurves.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"

namespace client {

void MaterialPropertyAnimationBehaviour::Start() {
    if (!m_Renderer) m_Renderer = GetComponent<Renderer>();
    // Update() uses the renderer without a check, so the component must not stay enabled without
    // one.
    if (!m_Renderer) SetEnabled(false);
}

void MaterialPropertyAnimationBehaviour::Update() {
    static PropertyBlock block;  // static to avoid allocations
    // Starts from the renderer's present overrides, so that properties without a curve here keep
    // their values.
    m_Renderer->GetPropertyBlock(block);
    for (const auto& curve : m_MaterialPropertyBlockAnimationCurve)
        if (curve) curve->Evaluate(block, Time::time() * m_TimeScale, m_ValueScale);
    m_Renderer->SetPropertyBlock(&block);
}

void ShaderGlobalAnimationBehaviour::LateUpdate() {
    for (const auto& curve : m_ShaderGlobalPropertyAnimationCurve)
        if (curve) curve->Evaluate(Shader::globals(), Time::time(), 1);
}

}  // namespace client
