// Rain drops on the camera lens. A small particle system draws them into a texture, which distorts the picture:
//
//     RainDropRTSpace::Instance()->SetActiveRainDrop("storm");       // an unknown name: no drops
//
// `RainDropRTSpace` holds the kinds of drops and stays across scenes. If a map contains another `RainDropRTSpace`, its
// kinds are added to the first one until the map is unloaded. `RainDropPostEffect` sits on the map's camera.
#pragma once

#include "client/Common.h"
#include "engine/core/Claimed.h"
#include "engine/core/SceneObject.h"
#include "engine/math/Curve.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

// How one kind of rain drops looks on the lens: its particles, material and strength.
class RainDropRTPrefab : public Component {
public:
    Strong<Material> m_PostEffectMaterial;
    Ref<ParticleSystem> m_RainDropRTParticleSystem;
    Ref<Camera> m_RainDropRTCamera;
    float m_RainDropNormalStr = 0.5f;
    bool m_HasIntensityCurve = false;
    AnimationCurve m_IntensityCurve;  // strength of the drops over time
    float IntensityCurveTimeScale = 1, IntensityCurveAmplitudeScale = 1;

    Material& UpdateMaterial(float intensity);
    BOOST_DESCRIBE_CLASS(RainDropRTPrefab, (Component),
                         (m_PostEffectMaterial, m_RainDropRTParticleSystem, m_RainDropRTCamera, m_RainDropNormalStr,
                          m_HasIntensityCurve, m_IntensityCurve, IntensityCurveTimeScale, IntensityCurveAmplitudeScale),
                         (), ())
};

class RainDropPostEffectControl;

// Shows the drops by distorting the camera's picture. Only enabled while there are drops to see, so that dry weather
// costs no render pass.
class RainDropPostEffect : public Component, public ImagePass {
public:
    float m_RainDropIntensity = 1;
    std::string m_RainDropRTLayerName;
    float m_RainDropRTScale = 0.5f;  // size of the texture with the drops, relative to the screen's resolution

    void SetActiveRainDrop(RainDropRTPrefab* drop);
    RainDropRTPrefab* activeRainDrop() const { return m_ActiveRainDrop.get(); }
    bool isVisible() const;

    void Start() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;

    BOOST_DESCRIBE_CLASS(RainDropPostEffect, (Component),
                         (m_RainDropIntensity, m_RainDropRTLayerName, m_RainDropRTScale), (), ())

private:
    Strong<RenderTexture> m_RenderTexture;
    Ref<RainDropRTPrefab> m_ActiveRainDrop;
    Ref<RainDropPostEffectControl> m_RainDropPostEffectControl;
};

// Sits on the same object as the RainDropPostEffect. Sets the effect's strength from the curve of the active kind of
// drops, and enables the effect only while drops are visible.
class RainDropPostEffectControl : public Component {
public:
    Ref<RainDropPostEffect> m_Owner;
    void Update() override;
    BOOST_DESCRIBE_CLASS(RainDropPostEffectControl, (Component), (m_Owner), (), ())

private:
    float m_TimePass = 0;
};

class RainDropRTSpace : public Component {
public:
    Ref<RainDropPostEffect> targetEffect;

    static RainDropRTSpace* Instance() { return s_Instance.get(); }
    void SetActiveRainDrop(const std::string& name);
    // The kind of drops that is shown. Maps claim it for their own kinds, possibly before their camera exists.
    Claimed<Ref<RainDropRTPrefab>> shown{{}, [this](const Ref<RainDropRTPrefab>&) { Show(); }};
    void SetTargetEffect(RainDropPostEffect& effect);
    void Awake() override;

    BOOST_DESCRIBE_CLASS(RainDropRTSpace, (Component), (SetActiveRainDrop), (), ())

private:
    static inline Ref<RainDropRTSpace> s_Instance;
    void Show();
    Claim<Ref<RainDropRTPrefab>> named_;
    // all kinds of drops; if several have the same name, the last one is used
    std::vector<Ref<RainDropRTPrefab>> m_RainDropRTPrefabArray;
};

}  // namespace client
