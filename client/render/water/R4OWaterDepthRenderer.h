// Provides water with its depth. Two cameras look straight down at the ground, one for deep water and one for the foam
// at the shore. Both results go into one texture, "_DepthMask", which is drawn when the map is ready.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/image/BrightnessContrastGammaEffect.h"
#include "engine/render/image/GaussianBlurEffect.h"

namespace client {

class R4OWaterDepthRenderer : public Component {
public:
    Ref<Component> m_TargetWater;  // the water component, on the same object as the water's renderer
    // combines the pictures of both cameras: deep water becomes red, foam green
    Strong<Material> m_ChannelMixingMaterial;
    // The depth is measured from m_WaterBodyDeepOffset metres above the water's surface, over m_WaterDeepHeight metres
    // downwards.
    float m_WaterBodyDeepOffset = 20, m_WaterDeepHeight = 1;
    float m_WaterBodyFoamOffset = 10, m_WaterFoamHeight = 1;
    float m_PixelPerMeter = 1;

    void Bake();
    void Rebuild();  // makes the next Bake() create new textures, because the size of the water has changed
    RenderTexture* mask() const { return m_MixedRenderTexture.get(); }
    Vec2 waterOffset() const;  // the corner of the water's bounding box with the lowest x and z; (0, 0) without water
    Material* waterMaterial() const;
    void SetWaterMaterial(Material* material);
    // Optional effects that the map's author has added to the cameras. Null if there are none.
    GaussianBlurEffect* waterDeepGaussianBlur() const { return EffectOf<GaussianBlurEffect>(deepCamera); }
    GaussianBlurEffect* waterFoamGaussianBlur() const { return EffectOf<GaussianBlurEffect>(foamCamera); }
    BrightnessContrastGammaEffect* waterDeepBrightnessContrastGamma() const {
        return EffectOf<BrightnessContrastGammaEffect>(deepCamera);
    }
    BrightnessContrastGammaEffect* waterFoamBrightnessContrastGamma() const {
        return EffectOf<BrightnessContrastGammaEffect>(foamCamera);
    }
    void Start() override { Bake(); }
    void Update() override;

    BOOST_DESCRIBE_CLASS(R4OWaterDepthRenderer, (Component),
                         (m_TargetWater, m_ChannelMixingMaterial, m_WaterBodyDeepOffset, m_WaterDeepHeight,
                          m_WaterBodyFoamOffset, m_WaterFoamHeight, m_PixelPerMeter, Bake, Rebuild),
                         (), ())

private:
    static constexpr const char *deepCamera = "WaterDeepCamera", *foamCamera = "WaterFoamCamera";
    template <class Effect>
    Effect* EffectOf(const char* cameraName) const {
        Transform* camera = transform().Find(cameraName);
        return camera ? camera->GetComponent<Effect>() : nullptr;
    }
    Renderer* water() const { return m_TargetWater ? m_TargetWater->GetComponent<Renderer>() : nullptr; }
    Camera& FindCamera(const std::string& cameraName);
    void DrawBand(const std::string& cameraName, Strong<RenderTexture>& texture, Renderer& water, float reverse,
                  float height, float offset);

    Strong<RenderTexture> m_WaterDeepCameraRenderTexture, m_WaterFoamCameraRenderTexture, m_MixedRenderTexture;
    uint32_t drawnFor_ = 0;  // Device::generation() when the texture was last drawn
};

}  // namespace client
