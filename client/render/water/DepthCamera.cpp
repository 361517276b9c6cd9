#include "client/render/water/DepthCamera.h"

#include "client/render/R4OSystem.h"
#include "client/render/ShownCamera.h"
#include "client/render/shader/ShaderManager.h"
#include "engine/core/Naming.h"
#include "engine/render/Render.h"

namespace client {
namespace {

// Creates a texture for the depth, which is stored in the red channel.
Strong<RenderTexture> DepthPicture(float divisor, const std::string& name) {
    const PixelFormat format =
        RenderTexture::Supports(PixelFormat::RgbaHalf) ? PixelFormat::RgbaHalf : PixelFormat::Rgba8;
    auto pixels = [divisor](int side) { return std::max(1, int(float(side) / std::max(divisor, 0.01f))); };
    Strong<RenderTexture> made =
        MakeAsset<RenderTexture>(pixels(Render::screenWidth()), pixels(Render::screenHeight()), 16, format);
    made->SetName(name);
    return made;
}

}  // namespace

void DepthCamera::Start() {
    auto* camera = GetComponent<Camera>();
    Transform* root = R4OSupportSystem::targetMapCameraTransform();
    if (Camera* map = root ? root->sceneObject().GetComponentInChildren<Camera>() : nullptr) m_SourceCamera = map;
    if (!m_SourceCamera) m_SourceCamera = Camera::main();
    if (!camera || !m_SourceCamera || m_SourceCamera.get() == camera) return SetEnabled(false);
    m_RenderTexture = DepthPicture(m_DepthTextureSizeDownScale, fmt::format("simpleDepthTexture@{}", instanceId()));
    camera->SetTargetTexture(m_RenderTexture.get());
    camera->clearFlags = CameraClearFlags::SolidColor;
    camera->backgroundColor = Color::white;
    camera->layerCullSpherical = true;
    camera->layerCullDistances.fill(m_LayerCullDistances);
    camera->SetReplacementShader(ShaderManager::Find("Hidden/Internal-DepthNormalsTexture"), "RenderType");
    values_.SetTexture("_SimpleCameraDepthTexture", m_RenderTexture.get());
}

void DepthCamera::OnEnable() {
    Camera::preCull.Add({this, &DepthCamera::OnPreCull});
    Camera::postRender.Add({this, &DepthCamera::OnPostRender});
    values_.SetKeyword("R4O_SUPPORT_DEPTH_TEXTURE", true);
    if (m_RenderTexture) values_.SetTexture("_SimpleCameraDepthTexture", m_RenderTexture.get());
}
void DepthCamera::OnDisable() {
    Camera::preCull.Remove({this, &DepthCamera::OnPreCull});
    Camera::postRender.Remove({this, &DepthCamera::OnPostRender});
    values_.Release();
}

void DepthCamera::LateUpdate() {
    auto* camera = GetComponent<Camera>();
    if (Camera* shown = ShownCamera()) m_SourceCamera = shown;
    if (!camera || !m_SourceCamera) return;
    camera->fieldOfView = m_SourceCamera->fieldOfView;
    transform().SetPosition(m_SourceCamera->transform().position());
    transform().SetRotation(m_SourceCamera->transform().rotation());
}

void DepthCamera::OnPreCull(Camera& camera) {
    const int layer = Layers::Number(m_RenderLayerName);
    if (&camera != GetComponent<Camera>() || layer < 0) return;
    camera.cullingMask = 1 << layer;
    for (const Ref<SceneObject>& each : objects_) {
        if (!each || each->layer() == layer) continue;  // an object with two renderers is listed twice
        moved_.emplace_back(each, each->layer());
        each->SetLayer(layer);
    }
}
void DepthCamera::OnPostRender(Camera& camera) {
    if (&camera != GetComponent<Camera>()) return;
    for (const auto& [object, layer] : std::exchange(moved_, {}))
        if (object) object->SetLayer(layer);
}

float HeightFogMeshCloudSettings::planeRadius() const {
    Renderer* plane = m_Plane ? m_Plane->GetComponent<Renderer>() : nullptr;
    return plane ? std::max(plane->bounds().extents.x, plane->bounds().extents.z) : -1;
}

void HeightFogMeshCloudSettings::IntializeRenderGameObjects() {
    Renderer* plane = m_Plane ? m_Plane->GetComponent<Renderer>() : nullptr;
    auto* camera = sceneObject().GetComponentInChildren<DepthCamera>(true);
    if (!plane || !camera) return;
    const Bounds fog = plane->bounds();
    std::vector<Ref<SceneObject>> near;
    for (const Ref<SceneObject>& root : m_RenderingGameObjects)
        for (Renderer* each : root ? root->GetComponentsInChildren<Renderer>() : std::vector<Renderer*>()) {
            const Bounds box = each->bounds();
            const bool reaches = box.min().y - m_RenderDepthOffset <= fog.min().y && box.max().y >= fog.min().y;
            if (reaches && Distance(box.center.xz(), fog.center.xz()) <= m_RenderDepthRadius)
                near.emplace_back(&each->sceneObject());
        }
    camera->IntializeRenderGameObjects(near);
}

void DepthCameraDrawRenderer::Start() {
    m_RenderTexture = DepthPicture(float(std::max(1, m_DepthScale)), fmt::format("simpleDepthTexture{}", instanceId()));
}
void DepthCameraDrawRenderer::Update() {
    auto* camera = GetComponent<Camera>();
    if (!camera || !m_RenderTexture) return;
    const int mask = std::exchange(camera->cullingMask, m_CullingMask);
    const CameraClearFlags clear = std::exchange(camera->clearFlags, CameraClearFlags::SolidColor);
    const Color background = std::exchange(camera->backgroundColor, Color::white);
    const Strong<RenderTexture> target = camera->targetTexture();
    camera->SetTargetTexture(m_RenderTexture.get());
    camera->SetReplacementShader(ShaderManager::Find("Hidden/Internal-SimpleDepthTexture"), "RenderType");
    camera->Render();
    camera->SetReplacementShader(nullptr);
    camera->SetTargetTexture(target.get());
    camera->cullingMask = mask;
    camera->clearFlags = clear;
    camera->backgroundColor = background;
    values_.SetTexture("_CameraDepthTexture", m_RenderTexture.get());
}

}  // namespace client
