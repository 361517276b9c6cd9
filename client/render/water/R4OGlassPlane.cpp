#include "client/render/water/R4OGlassPlane.h"

#include "client/render/R4OSystem.h"
#include "client/render/ShownCamera.h"
#include "client/render/quality/GlobalGraphicQualitySettings.h"
#include "engine/core/SceneObject.h"
#include "engine/math/Numbers.h"
#include "engine/render/Render.h"

namespace client {

static constexpr const char* reflectionTex = "_ReflectionTex";

void R4OGlassPlane::Awake() {
    CreateRenderTexture();
    if (!m_ReflectionCamera) return;
    m_ReflectionCamera->sceneObject().GetOrAddComponent<R4OGlassPlaneReflectionCamera>();
    m_ReflectionCamera->SetTargetTexture(m_ReflectionTexture.get());
    m_ReflectionCamera->invertCulling = true;
}
void R4OGlassPlane::Start() {
    if (!m_CurrentCamera) m_CurrentCamera = R4OSystemLocator::R4OSystemInstance().mainCamera();
    if (!m_CurrentCamera) m_CurrentCamera = Camera::main();
}
void R4OGlassPlane::OnDisable() {
    if (m_ReflectionCamera) m_ReflectionCamera->SetEnabled(false);
}
// Removes the texture from the materials, because they belong to a bundle that may stay loaded.
void R4OGlassPlane::OnDestroy() {
    ForEachMaterial([this](Material& material) {
        if (material.GetTexture(reflectionTex) == m_ReflectionTexture.get())
            material.SetTexture(reflectionTex, nullptr);
    });
}

// Creates the texture, or resizes it to match the current screen size.
void R4OGlassPlane::CreateRenderTexture() {
    const float divisor = reflectiveTextureScaleSize > 0 ? reflectiveTextureScaleSize : 1;
    int width = std::max(1, ToInt(float(Render::screenWidth()) / divisor)),
        height = std::max(1, ToInt(float(Render::screenHeight()) / divisor));
    GlobalGraphicQualitySettings::water.GaculateRenderTextureSize(width, height);
    if (m_ReflectionTexture) return m_ReflectionTexture->Resize(width, height);
    m_ReflectionTexture = MakeAsset<RenderTexture>(width, height, 16);
    m_ReflectionTexture->SetName(fmt::format("__GlassPlaneReflection{}", instanceId()));
    ForEachMaterial([this](Material& material) { material.SetTexture(reflectionTex, m_ReflectionTexture.get()); });
}

template <class Change>
void R4OGlassPlane::ForEachMaterial(Change change) {
    for (const Ref<Renderer>& plane : m_GlassPlanes)
        for (const Strong<Material>& material : plane ? plane->sharedMaterials() : Materials())
            if (material) change(*material);
}

void R4OGlassPlane::SwitchReflectionMode() {
    if (std::exchange(m_LocalMode, globalReflectionMode) == m_LocalMode) return;
    ForEachMaterial([mode = m_LocalMode](Material& material) {
        material.SetKeyword("REFLECTIVE_OFF", mode == PlaneReflectionMode::Off);
        material.SetKeyword("REFLECTIVE_TEXTURE", mode == PlaneReflectionMode::Texture);
        material.SetKeyword("REFLECTIVE_SCREENTEXTURE", mode == PlaneReflectionMode::Screen);
    });
}

const Camera* R4OGlassPlane::Eye() const {
    for (const Camera* each : {ShownCamera(), m_CurrentCamera.get()})
        if (each && each->activeAndEnabled() && SeenPart(*each)) return each;
    return nullptr;
}

void R4OGlassPlane::LateUpdate() {
    SwitchReflectionMode();
    if (!m_ReflectionCamera) return;
    const Camera* eye = globalReflectionMode != PlaneReflectionMode::Off ? Eye() : nullptr;
    const std::optional<Rect> seen = eye ? SeenPart(*eye) : std::nullopt;
    m_ReflectionCamera->SetEnabled(seen.has_value());
    if (!seen) return;
    CreateRenderTexture();
    Mirror(*eye, *m_ReflectionCamera, transform().position(), transform().up(), clipPlaneOffset);
    LookThrough(*m_ReflectionCamera, *seen);
    m_ReflectionCamera->farPlane = m_FarClipPlane;
}

// ---- the mirrored camera

Matrix4 R4OGlassPlane::CalculateReflectionMatrix(const Vec4& plane) {
    const Vec3 normal{plane.x, plane.y, plane.z};
    Matrix4 matrix;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column)
            matrix(row, column) = (row == column ? 1.0f : 0.0f) - 2 * normal[row] * normal[column];
        matrix(row, 3) = -2 * plane.w * normal[row];
    }
    return matrix;
}

Vec4 R4OGlassPlane::CameraSpacePlane(const Camera& camera, const Vec3& position, const Vec3& normal, float offset) {
    const Matrix4 view = camera.view();
    const Vec3 point = view.Point(position + normal * offset), direction = view.Vector(normal).normalized();
    return {direction.x, direction.y, direction.z, -Dot(point, direction)};
}

void R4OGlassPlane::Mirror(const Camera& eye, Camera& mirror, const Vec3& position, const Vec3& normal, float offset) {
    const Matrix4 reflection =
        CalculateReflectionMatrix({normal.x, normal.y, normal.z, -Dot(normal, position) - offset});
    mirror.SetView(eye.view() * reflection);
    mirror.SetProjection(eye.ObliqueProjection(CameraSpacePlane(mirror, position, normal, offset)));
    const Vec3 angles = eye.transform().eulerAngles();
    mirror.transform().SetPosition(reflection.Point(eye.transform().position()));
    mirror.transform().SetEulerAngles({-angles.x, angles.y, angles.z});
}

// ---- the sky in the reflection

void R4OGlassPlaneReflectionCamera::Start() {
    if (m_ReflectionProbe) StartSequence(TakeSky());
}
Sequence R4OGlassPlaneReflectionCamera::TakeSky() {
    const int picture = m_ReflectionProbe->RenderProbe();
    while (m_ReflectionProbe && !m_ReflectionProbe->IsFinishedRendering(picture)) co_await NextFrame();
    auto* sky = GetComponent<Skybox>();
    if (m_ReflectionProbe && sky && sky->material) sky->material->SetTexture("_Tex", m_ReflectionProbe->texture());
}

void R4OWaterReflectRoot::Apply() {
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>())
        renderer->sceneObject().SetLayer(R4OGlobals::reflectiveLayer);
}

}  // namespace client
