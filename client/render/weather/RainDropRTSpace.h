// Drops that run down the lens. A small particle system draws them into a texture, by which the picture is bent:
//
//     RainDropRTSpace::Instance()->SetActiveRainDrop("storm");       // an unknown name: none
//
// `RainDropRTSpace` holds the kinds of drops and stays across scenes. Maps that bring one of their own add its kinds to
// those of the first, for as long as they are there. `RainDropPostEffect` sits on the map's camera.
#pragma once

#include "client/Common.h"
#include "engine/core/Claimed.h"
#include "engine/core/SceneObject.h"
#include "engine/math/Curve.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

// One kind of drops.
class RainDropRTPrefab : public Component {
public:
    Strong<Material> m_PostEffectMaterial;
    Ref<ParticleSystem> m_RainDropRTParticleSystem;
    Ref<Camera> m_RainDropRTCamera;
    float m_RainDropNormalStr = 0.5f;
    bool m_HasIntensityCurve = false;
    AnimationCurve m_IntensityCurve;  // over time
    float IntensityCurveTimeScale = 1, IntensityCurveAmplitudeScale = 1;

    Material& UpdateMaterial(float intensity);
    BOOST_DESCRIBE_CLASS(RainDropRTPrefab, (Component),
                         (m_PostEffectMaterial, m_RainDropRTParticleSystem, m_RainDropRTCamera, m_RainDropNormalStr,
                          m_HasIntensityCurve, m_IntensityCurve, IntensityCurveTimeScale, IntensityCurveAmplitudeScale),
                         (), ())
};

class RainDropPostEffectControl;

// On only while there is something to see: the picture costs no pass in dry weather.
class RainDropPostEffect : public Component, public ImagePass {
public:
    float m_RainDropIntensity = 1;
    std::string m_RainDropRTLayerName;
    float m_RainDropRTScale = 0.5f;  // of the screen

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

// Beside the effect, which it switches: as strong as the kind's curve says.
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
    // Whose drops run down the lens. Maps claim it for kinds of their own, maybe before their camera is there.
    Claimed<Ref<RainDropRTPrefab>> shown{{}, [this](const Ref<RainDropRTPrefab>&) { Show(); }};
    void SetTargetEffect(RainDropPostEffect& effect);
    void Awake() override;

    BOOST_DESCRIBE_CLASS(RainDropRTSpace, (Component), (SetActiveRainDrop), (), ())

private:
    static inline Ref<RainDropRTSpace> s_Instance;
    void Show();
    Claim<Ref<RainDropRTPrefab>> named_;
    std::vector<Ref<RainDropRTPrefab>> m_RainDropRTPrefabArray;  // of two with one name the latest that is there counts
};

}  // namespace client
