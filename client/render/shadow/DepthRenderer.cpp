/*
 * Renders depth from a camera into a texture and, after each render of that camera, passes the
 * texture with its matrix to the shaders that receive the shadow. Awake and Start prepare the
 * camera and texture; OnPostRender then chooses between global values and the renderers in
 * m_RenderList. That list comes from a root object, from a caller, or from the setter components,
 * which widen the camera's view while they wait. When the list is replaced through SetRendererList
 * or the component is disabled, the values are taken back.
 */
#include "client/render/shadow/DepthRenderer.h"

#include "client/render/shader/ShaderManager.h"
#include "engine/render/ShadowMap.h"

namespace client {

void DepthRenderer::Awake() {
    if (!m_DepthCamera) m_DepthCamera = GetComponent<Camera>();
    if (m_DepthCamera) {
        // Must be saved before the setters below are added: their sequence calls MaxResizeCamera,
        // and the widened values would otherwise be kept as the originals.
        m_OrthographicSize = m_DepthCamera->orthographicSize;
        m_FarClipPlane = m_DepthCamera->farPlane;
    }
    for (const DelaySetRendererListItem& item : m_RendererListGameObject)
        if (item.gameObject)
            item.gameObject->AddComponent<DepthRendererRenderListSetter>([&](DepthRendererRenderListSetter& setter) {
                setter.delay = item.delay;
                setter.SetOwner(*this);
            });
}

void DepthRenderer::Start() {
    if (!m_DepthCamera) return SetEnabled(false);
    // A lookup by name succeeds only once the shader is registered, so the shader package has to
    // be loaded by now unless m_ReplacementShader is set.
    if (!m_ReplacementShader) m_ReplacementShader = ShaderManager::Find(m_ReplacementShaderName);
    const PixelFormat format =
        RenderTexture::Supports(PixelFormat::RgbaHalf) ? PixelFormat::RgbaHalf : PixelFormat::Rgba8;
    const int size = std::max(1, m_RenderTextureSize);
    m_RenderTexture = MakeAsset<RenderTexture>(size, size, m_RenderTextureDepth, format);
    m_RenderTexture->SetName(fmt::format("shadowTexture{}", instanceId()));
    m_DepthCamera->clearFlags = CameraClearFlags::SolidColor;
    m_DepthCamera->backgroundColor = Color::white;  // white is the greatest depth: nothing casts a shadow there
    m_DepthCamera->drawsShadowsOnly = true;
    m_DepthCamera->SetReplacementShader(m_ReplacementShader.get(), m_ReplacementShaderTag);
    m_DepthCamera->SetTargetTexture(m_RenderTexture.get());
    m_HasDetectRoot = bool(m_DetectGameObjectRoot);
    if (m_HasDetectRoot) FindReceivers();
}
void DepthRenderer::OnEnable() {
    Camera::postRender.Add({this, &DepthRenderer::OnPostRender});
}
void DepthRenderer::OnDisable() {
    Camera::postRender.Remove({this, &DepthRenderer::OnPostRender});
    values_.Release();
    TakeShadowsAway();
}

void DepthRenderer::SetRendererList(std::vector<Ref<Renderer>> renderers) {
    // Has to come first: once the list is replaced, the old renderers can't be reached any more
    // and would keep their shadow.
    TakeShadowsAway();
    m_RenderList = std::move(renderers);
}

void DepthRenderer::RefreshRenders() {
    m_HasDetectRoot = false;
    FindReceivers();
}
void DepthRenderer::FindReceivers() {
    m_RenderList.clear();
    if (!m_DetectGameObjectRoot) return;
    for (Renderer* each : m_DetectGameObjectRoot->GetComponentsInChildren<Renderer>()) m_RenderList.emplace_back(each);
}
void DepthRenderer::MaxResizeCamera() {
    if (!m_DepthCamera) return;
    m_DepthCamera->orthographicSize = m_MaxOrthographicSize;
    m_DepthCamera->farPlane = m_MaxFarClipPlane;
}
void DepthRenderer::RestoreResizeCamera() {
    if (!m_DepthCamera) return;
    m_DepthCamera->orthographicSize = m_OrthographicSize;
    m_DepthCamera->farPlane = m_FarClipPlane;
}

void DepthRenderer::Fill(PropertySheet& sheet, const Matrix4& matrix) const {
    static const int place = PropertyId("_ShadowMatrix"), picture = PropertyId("_ShadowTexture"),
                     blur = PropertyId("_ShadowBlurOffset"), strength = PropertyId("_ShadowIntensity");
    sheet.SetMatrix(place, matrix);
    sheet.SetTexture(picture, m_RenderTexture.get());
    sheet.SetFloat(blur, m_ShadowBlurOffset);
    sheet.SetFloat(strength, m_ShadowIntensity);
}

void DepthRenderer::OnPostRender(Camera& camera) {
    // The event comes for other cameras too. The texture is null until Start has run.
    if (&camera != m_DepthCamera.get() || !m_RenderTexture) return;
    // Applied from right to left: world to view, view to clip space, then FromClip. It is computed
    // right after the render, so it matches the picture in the texture.
    const Matrix4 matrix = ShadowMap::FromClip() * camera.projection() * camera.view();
    if (m_GlobalMode) {
        values_.SetMatrix("_ShadowMatrix", matrix);
        values_.SetTexture("_ShadowTexture", m_RenderTexture.get());
        values_.SetFloat("_ShadowBlurOffset", m_ShadowBlurOffset);
        return values_.SetFloat("_ShadowIntensity", m_ShadowIntensity);
    }
    // Searching again in each render picks up renderers added below the root since the last one.
    if (m_HasDetectRoot && m_AutoDetectRoot) FindReceivers();
    ForEachReceiver([&](PropertySheet& sheet) { Fill(sheet, matrix); });
}

// Applies `change` to the place where a receiver keeps its values: its materials or its property
// block. Fill and TakeShadowsAway both go through here, so what one writes the other can undo.
void DepthRenderer::ForEachReceiver(const std::function<void(PropertySheet&)>& change) const {
    PropertyBlock block;
    for (const Ref<Renderer>& each : m_RenderList) {
        if (!each || !each->receiveShadows) continue;
        if (!m_UseMaterialPropertyBlock) {
            for (const Strong<Material>& material : each->materials())
                if (material) change(*material);
            continue;
        }
        // Loads the renderer's current values first, so that they survive SetPropertyBlock.
        // Without this, the block holds just what `change` wrote.
        if (m_IsMaterialPropertyBlockAnimated) each->GetPropertyBlock(block);
        change(block);
        each->SetPropertyBlock(&block);
    }
}

// Removes the shadow from the receivers' own properties, where it would otherwise stay for ever.
void DepthRenderer::TakeShadowsAway() const {
    // In global mode nothing was written to the receivers, and OnDisable releases values_ instead.
    // Without a texture, Start hasn't run and there is nothing to remove.
    if (m_GlobalMode || !m_RenderTexture) return;
    ForEachReceiver([](PropertySheet& sheet) {
        sheet.SetFloat("_ShadowIntensity", 0);
        sheet.SetTexture("_ShadowTexture", nullptr);
    });
}

void DepthRendererRenderListSetter::OnEnable() {
    StartSequence(Announce());
}
void DepthRendererRenderListSetter::OnDisable() {
    if (!m_DepthRenderer || !m_DepthRenderer->m_DepthCamera) return;
    m_DepthRenderer->m_DepthCamera->orthographicSize = m_DepthRenderer->m_DepthCamera->farPlane = 100;
}
// With a delay of 1 and a camera size of 5, the size is m_MaxOrthographicSize for one second and
// then 5 again.
Sequence DepthRendererRenderListSetter::Announce() {
    if (m_DepthRenderer) m_DepthRenderer->MaxResizeCamera();
    co_await Seconds(delay);
    // The owner may have been destroyed during the wait.
    if (!m_DepthRenderer) co_return;
    std::vector<Ref<Renderer>> all;
    // Collected after the wait, so that renderers added to the object in the meantime are
    // included.
    for (Renderer* each : sceneObject().GetComponentsInChildren<Renderer>(true)) all.emplace_back(each);
    m_DepthRenderer->RestoreResizeCamera();
    m_DepthRenderer->SetRendererList(std::move(all));
}

}  // namespace client
