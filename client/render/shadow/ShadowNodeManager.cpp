#include "client/render/shadow/ShadowNodeManager.h"

#include "client/render/shadow/ShadowMgr.h"

namespace client {
namespace {

struct Names {
    int picture = PropertyId("_ShadowNodeTex"), projector = PropertyId("_ShadowNodeTex_Projector");
};
const Names& names() {
    static const Names names;
    return names;
}

}  // namespace

Strong<RenderTexture> ShadowNodeManager::MakeTexture(int size) {
    PixelFormat format = PixelFormat::Rgba8;
    for (PixelFormat small : {PixelFormat::Argb4444, PixelFormat::Rgb565})
        if (RenderTexture::Supports(small)) format = small;
    return MakeAsset<RenderTexture>(std::max(1, size), std::max(1, size), 0, format);
}

Camera& ShadowNodeManager::MakeCamera(SceneObject& object, RenderTexture& picture, float halfSize, float farClipPlane) {
    return object.AddComponent<Camera>([&](Camera& camera) {
        camera.backgroundColor = Color::white;
        camera.clearFlags = CameraClearFlags::SolidColor;
        camera.orthographic = true;
        camera.orthographicSize = halfSize;
        camera.farPlane = farClipPlane;
        camera.allowMSAA = camera.allowHDR = false;
        camera.SetTargetTexture(&picture);
    });
}

void ShadowNodeManager::Start() {
    m_ShadowRenderTexture = MakeTexture(m_rtSize);
    m_ShadowRenderTexture->SetName("__ShadowNodeRenderTexture__");
    SceneObject& projector = SceneObject::Create("ShadowNode_Projector", &transform());
    projector.transform().SetLocalEulerAngles({90, 0, 0});
    m_ShadowCamera = &MakeCamera(projector, *m_ShadowRenderTexture, ProjectorSize, float(farClipPlane));
    m_ShadowCamera->cullingMask = 0;
    m_ShadowCamera->SetEnabled(!m_Pause);
    m_ShadowNodeCommandBuffer = std::make_shared<CommandBuffer>("ShadowNodeCommandBuffer");
    m_ShadowCamera->AddCommandBuffer(CameraEvent::BeforeOpaque, m_ShadowNodeCommandBuffer);
    m_ShadowNodeMatrix4x4.reserve(maxNodes);
    ShowNone();
}

void ShadowNodeManager::SetPause(bool pause) {
    m_Pause = pause;
    if (m_ShadowCamera) m_ShadowCamera->SetEnabled(!pause);
    if (pause) ShowNone();
}
void ShadowNodeManager::ClearCommandBuffer() {
    if (m_ShadowNodeCommandBuffer) m_ShadowNodeCommandBuffer->Clear();
    m_ShadowNodeMatrix4x4.clear();
}
void ShadowNodeManager::ShowNone() {
    Shader::globals().SetTexture(names().picture, &Texture::white());
}

void ShadowNodeManager::OnLateUpdate(const Transform& target, bool renderAll) {
    if (!m_ShadowCamera || !m_ShadowNodeMesh || !m_ShadowNodeMaterial) return;
    const Vec3 center = target.position();
    m_ShadowCamera->transform().SetPosition(center + Vec3::up * (float(farClipPlane) * 0.5f));
    if (forEachShadowNode)
        forEachShadowNode(renderAll, m_DrawDeadEntities && !renderAll,
                          [&](const RoundShadow& node) { return DrawShadow(node, center); });
    if (m_ShadowNodeMatrix4x4.empty()) return ShowNone();
    m_ShadowNodeCommandBuffer->DrawInstanced(*m_ShadowNodeMesh, 0, *m_ShadowNodeMaterial, m_ShadowNodeMatrix4x4, 0);
    Shader::globals().SetTexture(names().picture, m_ShadowRenderTexture.get());
    Shader::globals().SetMatrix(names().projector, ShadowMgr::uvProjectionMatrix(*m_ShadowCamera));
}

bool ShadowNodeManager::DrawShadow(const RoundShadow& node, const Vec3& center) {
    const bool shows = (node.isVisible || !m_HideShadowWhenEntityInVisible) &&
                       (node.position - center).sqrLength() <= ProjectorSize * ProjectorSize;
    if (shows) m_ShadowNodeMatrix4x4.push_back(Matrix4::TRS(node.position, Quat::identity, Vec3::one * node.scale));
    return m_ShadowNodeMatrix4x4.size() < maxNodes;
}

}  // namespace client
