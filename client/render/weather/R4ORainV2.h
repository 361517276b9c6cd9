// Rain on a map: ripples on wet surfaces, falling streaks in front of the camera, less daylight, and drops on the
// camera lens.
//
//     rain.m_Rain = 0.5f;              // strength; at 0 nothing is updated or drawn
//     rain.SetRippleLevel(3);
#pragma once

#include "client/render/shader/GlobalShaderValues.h"
#include "client/render/weather/RainDropRTSpace.h"
#include "engine/content/Template.h"
#include "engine/math/Curve.h"
#include "engine/ui/UIImage.h"

namespace client {

class R4OEnvironmentV2;

class R4ORainV2 : public Component {
public:
    Strong<Material> m_RaindropMat;  // draws the ripples; without it the component disables itself
    Strong<Texture> m_RaindropMap, m_ReflectionTex;
    // size in pixels and depth bits of the ripple texture
    int RainTextureSize = 256, m_Depth = 0;
    Vec4 tMul{1, 0.85f, 0.93f, 1.13f}, tAdd{0, 0.2f, 0.45f, 0.7f};  // speed and phase of four generations of ripples
    float m_TimeMultiply = 1.5f, m_Rain = 1, m_UpdateInterval = 1 / 30.0f;
    float m_RippleHeight = 1;
    int m_RippleLevel = 1;
    Ref<R4OEnvironmentV2> m_R4OEnvironmentV2;
    AnimationCurve m_RainAmbientCurve;  // maps the strength of the rain to the remaining daylight
    Strong<Template> m_RainDropParticleSystemPrefab;
    float m_RainDropParticleSystemDistance = 10;
    Ref<RainDropRTPrefab> m_ActiveRainDrop;
    Ref<RawImage> m_RawImage;  // displays the ripple texture while the effect is being edited
    bool SaveTexture = false;  // in debug builds: saves the next `Count` ripple textures to the folder "Test"
    int Count = 24;

    void SetRippleHeight(float height);
    void SetRippleLevel(int level);  // sets the number of generations of ripples, 1 to 4
    void EnableRainDropScreenEffect(bool flag);
    RenderTexture* ripples() const { return m_RaindropGenerated.get(); }

    void Start() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(R4ORainV2, (Component),
                         (m_RaindropMat, m_RaindropMap, m_ReflectionTex, RainTextureSize, m_Depth, tMul, tAdd,
                          m_TimeMultiply, m_Rain, m_UpdateInterval, m_RippleHeight, m_RippleLevel, m_R4OEnvironmentV2,
                          m_RainAmbientCurve, m_RainDropParticleSystemPrefab, m_RainDropParticleSystemDistance,
                          m_ActiveRainDrop, m_RawImage, SaveTexture, Count, SetRippleHeight, SetRippleLevel,
                          EnableRainDropScreenEffect),
                         (), ())

private:
    void CreateResources();
    void Publish();
    void DrawRipples();
    void PlaceParticles();

    Strong<Material> m_RaindropMatRuntime;
    Strong<RenderTexture> m_RaindropGenerated;
    Ref<Transform> m_RainDropParticleSystemTransform;
    float m_UpdatePass = 0;
    int index = 0;
    bool rains_ = false;
    GlobalShaderValues values_;
    Claim<Ref<RainDropRTPrefab>> lens_;
    Claim<float> daylight_;
};

}  // namespace client
