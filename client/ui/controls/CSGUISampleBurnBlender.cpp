#include "client/ui/controls/CSGUISampleBurnBlender.h"

#include "engine/core/Time.h"
#include "engine/render/Render.h"

namespace client {

void CSGUISampleBurnBlender::Awake() {
    if (m_CameraMode == CameraInitMode::DontCare) return;
    const Ref<Camera>& other = m_CameraMode == CameraInitMode::InitFrontCameraAsMain ? BackCamera : FontCamera;
    if (other) other->SetEnabled(false);
    if (OutputImage) OutputImage->SetEnabled(false);
}

void CSGUISampleBurnBlender::Start() {
    if (!Material) return LogError("Material是空，");
    if (!FontCamera) return LogError("FontCamera 为空，");
    if (!BackCamera) return LogError("BackCamera 为空，");
    if (!OutputImage) return LogError("OutputImage 为空，");
    MsgDispatcher::AddEventListener(GlobalEventType::EVT_ReStartSampleBurnBlend,
                                    {this, &CSGUISampleBurnBlender::RestartEvent});
}

void CSGUISampleBurnBlender::RestartEvent(const MsgDispatcher::Parms&) {
    if (!FontCamera || !BackCamera || !OutputImage) return;  // at least one of them has been destroyed since Start
    LazyInit();
    OnBurnStart();
}

void CSGUISampleBurnBlender::LazyInit() {
    if (m_MaterialInstance) return;
    m_MaterialInstance = Material->Copy();
    for (auto* texture : {&m_FrontTexture, &m_BackTexture})
        *texture = MakeAsset<RenderTexture>(Render::screenWidth(), Render::screenHeight(), 24, RenderTextureFormat);
    m_MaterialInstance->SetTexture("_BottomTex", m_BackTexture.get());
    m_MaterialInstance->SetTexture("_MainTex", m_FrontTexture.get());
    OutputImage->SetTexture(m_FrontTexture.get());
    OutputImage->SetMaterial(m_MaterialInstance.get());
}

void CSGUISampleBurnBlender::Look(RenderTexture* front, RenderTexture* back) {
    if (FontCamera) FontCamera->SetTargetTexture(front);
    if (BackCamera) BackCamera->SetTargetTexture(back);
}

void CSGUISampleBurnBlender::OnBurnStart() {
    if (!m_MaterialInstance) return;
    m_IsBurning = true;
    m_BlendTimePassed = 0;
    SetBurnAmount(0);
    Look(m_FrontTexture.get(), m_BackTexture.get());
    if (FontCamera) FontCamera->SetEnabled(true);
    if (BackCamera) BackCamera->SetEnabled(true);
    if (OutputImage) OutputImage->SetEnabled(true);
    if (!activeAndEnabled()) OnBurnEnd();
}

void CSGUISampleBurnBlender::Update() {
    if (!m_IsBurning) return;
    m_BlendTimePassed += Time::delta();
    const float share = Duration > 0 ? std::min(m_BlendTimePassed / Duration, 1.0f) : 1;
    SetBurnAmount(share);
    if (NearlyEqual(share, 1)) OnBurnEnd();
}

void CSGUISampleBurnBlender::OnBurnEnd() {
    m_IsBurning = false;
    if (FontCamera) FontCamera->SetEnabled(false);
    Look(nullptr, nullptr);
    if (OutputImage) OutputImage->SetEnabled(false);
}

void CSGUISampleBurnBlender::OnDestroy() {
    MsgDispatcher::RemoveEventListener(GlobalEventType::EVT_ReStartSampleBurnBlend,
                                       {this, &CSGUISampleBurnBlender::RestartEvent});
    if (m_MaterialInstance) Look(nullptr, nullptr);
}

}  // namespace client
