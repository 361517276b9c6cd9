#include "client/render/water/R4OWaterDepthRenderer.h"

#include "client/render/shader/GlobalShaderValues.h"
#include "client/render/shader/ShaderManager.h"
#include "engine/render/Render.h"

namespace client {

Vec2 R4OWaterDepthRenderer::waterOffset() const {
    return water() ? water()->bounds().min().xz() : Vec2{};
}
Material* R4OWaterDepthRenderer::waterMaterial() const {
    return water() ? water()->sharedMaterial() : nullptr;
}
void R4OWaterDepthRenderer::SetWaterMaterial(Material* material) {
    if (water()) water()->SetSharedMaterial(material);
}

void R4OWaterDepthRenderer::Rebuild() {
    m_WaterDeepCameraRenderTexture = m_WaterFoamCameraRenderTexture = nullptr;
}

Camera& R4OWaterDepthRenderer::FindCamera(const std::string& cameraName) {
    Transform* child = transform().Find(cameraName);
    SceneObject& object = child ? child->sceneObject() : SceneObject::Create(cameraName, &transform());
    return object.GetOrAddComponent<Camera>();
}

void R4OWaterDepthRenderer::DrawBand(const std::string& cameraName, Strong<RenderTexture>& texture, Renderer& water,
                                     float reverse, float height, float offset) {
    const Bounds bounds = water.bounds();
    const int side = std::max(4, int(std::max(bounds.size().x, bounds.size().z)) / 4 * 4);
    const int pixels = std::max(4, int(float(side) * m_PixelPerMeter) / 4 * 4);
    const float half = float(side) / 2, level = water.transform().position().y;
    if (!texture) texture = MakeAsset<RenderTexture>(pixels, pixels, 24);
    Camera& camera = FindCamera(cameraName);
    camera.SetEnabled(false);  // the camera only renders when Render() is called
    camera.orthographic = true;
    camera.orthographicSize = half;
    camera.clearFlags = CameraClearFlags::SolidColor;
    camera.backgroundColor = Color::black;
    camera.transform().SetRotation(Quat::Euler(90, 0, 0));
    camera.transform().SetPosition({bounds.min().x + half, level + 10, bounds.min().z + half});
    camera.SetTargetTexture(texture.get());
    camera.SetReplacementShader(ShaderManager::Find("Hidden/Internal-WaterDepthTexture"), "RenderType");
    GlobalShaderValues band;  // shaders get these values only while this texture is drawn
    band.SetFloat("_WaterDeepReverse", reverse);
    band.SetFloat("_WaterDeepHeight", height);
    band.SetFloat("_WaterPlaneHeight", level + offset);
    camera.Render();
}

// Draws the texture again if the phone has discarded it while the game was in the background.
void R4OWaterDepthRenderer::Update() {
    if (drawnFor_ != Device::generation()) Bake();
}

void R4OWaterDepthRenderer::Bake() {
    drawnFor_ = Device::generation();
    Renderer* water = this->water();
    if (!water || !m_ChannelMixingMaterial) return;
    DrawBand(deepCamera, m_WaterDeepCameraRenderTexture, *water, 1, m_WaterDeepHeight, m_WaterBodyDeepOffset);
    DrawBand(foamCamera, m_WaterFoamCameraRenderTexture, *water, -1, m_WaterFoamHeight, m_WaterBodyFoamOffset);
    const RenderTexture& deep = *m_WaterDeepCameraRenderTexture;
    if (!m_MixedRenderTexture || m_MixedRenderTexture->width() != deep.width())
        m_MixedRenderTexture = MakeAsset<RenderTexture>(deep.width(), deep.height());
    m_ChannelMixingMaterial->SetTexture("_ChannelRedTex", m_WaterDeepCameraRenderTexture.get());
    m_ChannelMixingMaterial->SetTexture("_ChannelGreenTex", m_WaterFoamCameraRenderTexture.get());
    Render::Blit(*m_WaterDeepCameraRenderTexture, *m_MixedRenderTexture, m_ChannelMixingMaterial.get());
    PropertyBlock block;
    water->GetPropertyBlock(block);
    const Vec2 corner = waterOffset();
    block.SetVector("_DepthMask_ST", {1, 1, -corner.x, -corner.y});
    block.SetFloat("_DepthMaskSize", FindCamera(deepCamera).orthographicSize * 2);
    block.SetTexture("_DepthMask", m_MixedRenderTexture.get());
    water->SetPropertyBlock(&block);
}

}  // namespace client
