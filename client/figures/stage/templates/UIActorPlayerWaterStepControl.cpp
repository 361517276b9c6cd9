#include "client/figures/stage/templates/UIActorPlayerWaterStepControl.h"

#include "client/figures/stage/UIActorScene.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"

namespace client {

void UIActorPlayerWaterStepControl::Awake() {
    if (!m_TargetMaterial)
        if (const auto* ring = sceneObject().GetComponentInChildren<Renderer>())
            m_TargetMaterial = ring->sharedMaterial();
    if (!m_TargetMaterial) return SetEnabled(false);
    m_MaxScale = m_TargetMaterial->GetFloat(m_DistortionScalePropName);
}
// Restores the shared material for the next stage that uses it.
void UIActorPlayerWaterStepControl::OnDestroy() {
    if (m_TargetMaterial) m_TargetMaterial->SetFloat(m_DistortionScalePropName, m_MaxScale);
}
void UIActorPlayerWaterStepControl::Join(bool flag) {
    if (auto* scene = sceneObject().GetComponentInParent<UIActorScene>(true)) scene->SetWaterStepControl(this, flag);
}

void UIActorPlayerWaterStepControl::ScaleDistortion(bool up) {
    if (!activeAndEnabled()) return;
    StopAllSequences();
    StartSequence(Scale(up));
}
Sequence UIActorPlayerWaterStepControl::Scale(bool up) {
    for (;; co_await NextFrame()) {
        m_CurrentScale += (up ? 1 : -1) * Time::delta() * m_ScaleSpeed;
        m_TargetMaterial->SetFloat(m_DistortionScalePropName, std::max(0.0f, std::min(m_MaxScale, m_CurrentScale)));
        if (up ? m_CurrentScale > m_MaxScale : m_CurrentScale < 0) co_return;
    }
}

}  // namespace client
