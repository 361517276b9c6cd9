// Tells water how deep it is: two cameras look straight down on its ground, one for the deep, one for the foam at the
// shore, and both bands go into one texture, "_DepthMask". Baked when the map is ready.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

namespace client {

class R4OWaterDepthRenderer : public Component {
public:
    Ref<Component> m_TargetWater;              // on the object of the water's renderer
    Strong<Material> m_ChannelMixingMaterial;  // red deep, green foam
    float m_WaterBodyDeepOffset = 20,
          m_WaterDeepHeight = 1;  // where the band begins above the water, and how high it is
    float m_WaterBodyFoamOffset = 10, m_WaterFoamHeight = 1;
    float m_PixelPerMeter = 1;

    void Bake();
    void Rebuild();  // the next time with new textures: the water has another size
    RenderTexture* mask() const { return m_MixedRenderTexture.get(); }
    void Start() override { Bake(); }

    BOOST_DESCRIBE_CLASS(R4OWaterDepthRenderer, (Component),
                         (m_TargetWater, m_ChannelMixingMaterial, m_WaterBodyDeepOffset, m_WaterDeepHeight,
                          m_WaterBodyFoamOffset, m_WaterFoamHeight, m_PixelPerMeter, Bake, Rebuild),
                         (), ())

private:
    Camera& FindCamera(const std::string& cameraName);
    void DrawBand(const std::string& cameraName, Strong<RenderTexture>& texture, Renderer& water, float reverse,
                  float height, float offset);

    Strong<RenderTexture> m_WaterDeepCameraRenderTexture, m_WaterFoamCameraRenderTexture, m_MixedRenderTexture;
};

}  // namespace client
