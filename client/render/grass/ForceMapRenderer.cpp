#include "client/render/grass/ForceMapRenderer.h"

#include "client/render/shadow/ShadowMgr.h"
#include "engine/core/Time.h"

namespace client {

void ForceMapRenderer::Awake() {
    const int size = std::max(1, m_ForceMapTextureSize);
    m_ForceMapTex = MakeAsset<RenderTexture>(size, size);
    if (!m_TargetCamera) return;
    m_TargetCamera->SetTargetTexture(m_ForceMapTex.get());
    if (!m_FootprintMaskMaterial) return;
    const float half = m_TargetCamera->orthographicSize;
    m_FootprintMaskMaterial->SetFloat("_Scale", (m_FootprintMaskScaleBase * half + half) * 2);
    m_FootprintMaskMaterial->SetColor("_Color", m_TargetCamera->backgroundColor);
}

void ForceMapRenderer::Start() {
    if (!m_TargetCamera || !m_FootprintMesh || !m_FootprintMaterial) return SetEnabled(false);
    m_CommandBuffer = std::make_shared<CommandBuffer>("Blending Grass");
    m_TargetCamera->AddCommandBuffer(CameraEvent::AfterOpaque, m_CommandBuffer);
    m_TargetCamera->clearFlags =
        CameraClearFlags::Nothing;  // the command buffer clears the texture, and only when there is something new to
                                    // draw
    Draw({});
}

void ForceMapRenderer::OnEnable() {
    latest_.Set(instance_, this);
    bends_.Set(ForceDataTarget::forceDataTarget, this);
    Publish();
}
void ForceMapRenderer::OnDisable() {
    values_.Release();
    bends_.End();
    latest_.End();
}
void ForceMapRenderer::OnDestroy() {
    if (!m_TargetCamera) return;
    m_TargetCamera->SetTargetTexture(nullptr);
    m_TargetCamera->SetEnabled(false);
    if (m_CommandBuffer) m_TargetCamera->RemoveCommandBuffer(CameraEvent::AfterOpaque, m_CommandBuffer);
}

void ForceMapRenderer::Publish() {
    values_.SetTexture("_ForceMapTex", m_ForceMapTex.get());
    if (m_TargetCamera) values_.SetMatrix("_ForceMapProjector", ShadowMgr::uvProjectionMatrix(*m_TargetCamera));
}

void ForceMapRenderer::Update() {
    if (!m_Target || !m_CommandBuffer) return;
    // A phone may discard all textures while the game is in the background.
    const bool isLost = std::exchange(drawnFor_, Device::generation()) != Device::generation();
    const bool moved = isLost || transform().position() != m_Target->position();
    transform().SetPosition(m_Target->position());
    m_CommandBuffer->Clear();
    m_ForceDataGroup.AdvanceEases(Time::delta());
    std::optional<std::vector<Matrix4>> places = m_ForceDataGroup.Update(Time::delta(), moved);
    if (!places) return;  // the texture is still up to date
    Draw(*places);
    Publish();
}

void ForceMapRenderer::Draw(const std::vector<Matrix4>& places) {
    m_CommandBuffer->ClearTarget(false, true, m_TargetCamera->backgroundColor);
    if (places.empty()) return;
    m_CommandBuffer->DrawInstanced(*m_FootprintMesh, 0, *m_FootprintMaterial, places, 0);
    if (m_FootprintMaskMesh && m_FootprintMaskMaterial)
        m_CommandBuffer->Draw(*m_FootprintMaskMesh, Matrix4::Translation(transform().position()),
                              *m_FootprintMaskMaterial);
}

}  // namespace client
