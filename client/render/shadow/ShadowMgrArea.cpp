// The size of the area that the shadow texture covers: the farther away the camera, the larger the area and the coarser
// the shadow.
#include "client/render/R4OSystem.h"
#include "client/render/shadow/ShadowMgr.h"
#include "engine/render/RenderScene.h"

namespace client {

void ShadowMgr::Project(const Vec3& target) {
    static const int projector = PropertyId("_ShadowTex_Projector");
    const Quat sun = Quat::Euler(m_ShadowSunDir);
    Transform& place = m_ShadowCamera->transform();
    place.SetPosition(target + m_TargetOffset - sun.forward() * distance);
    place.SetRotation(Quat::LookRotation(sun.forward()));
    const Camera* eye = R4OSystemLocator::R4OSystemInstance().mainCamera();
    const float away = eye ? Distance(target, eye->transform().position()) : 0;
    const float t = Clamp01((away - projectorSizeScaleMinDistance) / std::max(1e-3f, projectorSizeScaleMaxDistance));
    m_ShadowCamera->orthographicSize = Lerp(projectorSizeScale, ProjectorSize, t);
    Shader::globals().SetMatrix(projector, uvProjectionMatrix(*m_ShadowCamera));
    // Outside this area the receivers needn't be drawn.
    RenderScene::current().SetWindow(m_ProjectiveMaterial.get(), m_ShadowCamera->projection() * m_ShadowCamera->view());
}

Matrix4 ShadowMgr::uvProjectionMatrix(const Camera& projector) {
    const float half = 0.5f / projector.orthographicSize, depth = projector.farPlane - projector.nearPlane;
    Matrix4 toTexture = Matrix4::Scaling({half, half, 1 / depth});
    toTexture(0, 3) = toTexture(1, 3) = 0.5f;
    toTexture(2, 3) = -projector.nearPlane / depth;
    const Transform& place = projector.transform();
    return toTexture * Matrix4::TRS(place.position(), place.rotation(), Vec3::one).inverse();
}

}  // namespace client
