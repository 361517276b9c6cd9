#include "client/debug/demo/OverdrawGameCamera.h"

#include "client/render/grass/GrassSystemInstancingBuffer.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Render.h"
#include "engine/render/image/PostProcess.h"

namespace client::EffectDebugUtils {

void OverdrawGameCameraEffect::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    Render::Blit(source, target, m_HeatMaterial.get(), 0);
}

void OverdrawGameCamera::OnEnable() {
    for (const CameraData& each : m_Cameras)
        if (each.camera) before_.push_back(Change(each));
    shownTag_ = m_ShaderTag;
    EnableGrass(false);
}

OverdrawGameCamera::Before OverdrawGameCamera::Change(const CameraData& data) const {
    Camera& camera = *data.camera;
    Before before{&camera, camera.cullingMask, camera.clearFlags, camera.backgroundColor, {}, {}};
    camera.cullingMask ^= data.hiddenLayer;
    camera.SetReplacementShader(m_Shader.get(), m_ShaderTag);
    if (data.clearFlags != CameraClearFlags::Nothing) camera.clearFlags = data.clearFlags;
    if (data.clearFlags == CameraClearFlags::SolidColor) camera.backgroundColor = data.backgroundColor;
    if (data.addPostEffect) {
        before.effect = &camera.sceneObject().GetOrAddComponent<OverdrawGameCameraEffect>();
        before.effect->m_HeatMaterial = data.postEffectMaterial;
        before.effect->SetEnabled(true);
    }
    if (auto* layer = camera.GetComponent<PostProcessLayer>(); layer && layer->enabled()) {
        before.postProcessing = layer;
        layer->SetEnabled(false);
    }
    return before;
}

void OverdrawGameCamera::Update() {
    if (shownTag_ == m_ShaderTag) return;
    shownTag_ = m_ShaderTag;
    for (const Before& each : before_)
        if (each.camera) each.camera->SetReplacementShader(m_Shader.get(), m_ShaderTag);
}

void OverdrawGameCamera::OnDisable() {
    for (const Before& each : std::exchange(before_, {})) {
        if (each.effect) each.effect->SetEnabled(false);
        if (each.postProcessing) each.postProcessing->SetEnabled(true);
        if (!each.camera) continue;
        each.camera->SetReplacementShader(nullptr);
        each.camera->cullingMask = each.cullingMask;
        each.camera->clearFlags = each.clearFlags;
        each.camera->backgroundColor = each.backgroundColor;
    }
    EnableGrass(true);
}

void OverdrawGameCamera::EnableGrass(bool enable) {
    if (auto* grass = SceneObject::FindComponent<GrassSystemInstancingBuffer>()) grass->SetEnabled(enable);
}

}  // namespace client::EffectDebugUtils
