// Lets a map's particle effects rest while nobody sees them. The packer groups them into spheres.
#pragma once

#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/core/Transform.h"
#include "engine/render/CullingGroup.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

class R4OCullGroupSphereData {
public:
    int id = 0;
    float m_Radius = 0;
    Vec3 m_Position;
    int distanceIndex = 0;  // from this band on it plays
    std::vector<Ref<ParticleSystem>> particleSystems;

    // What it covers: the effects on an object and below it, in a sphere of 2 to 5 metres.
    void Init(SceneObject& object, bool initializeSize, bool setDefaultState);
    void BecomeVisible() { Show(true); }
    void BecomeInVisible() { Show(false); }
    void OnCullingGroupStateChanged(const CullingGroupEvent& event) {
        Show(event.isVisible && event.currentDistance >= distanceIndex);
    }
    BOOST_DESCRIBE_CLASS(R4OCullGroupSphereData, (), (id, m_Radius, m_Position, distanceIndex, particleSystems), (), ())

private:
    void Show(bool visible);
    bool m_WasVisible = false;
};

class R4OEffectCullGroupSphereManager : public Component, public IT4MSceneLoadedListener {
public:
    float m_MaxRadius = 10;
    std::vector<Ref<Transform>> m_Roots;  // where effects are gathered
    std::vector<R4OCullGroupSphereData> m_R4OCullGroupSphereData;
    std::vector<float> m_Distances{50};
    bool m_On = true;

    const std::vector<float>& runtimeDistances() const { return runtimeDistances_; }  // as the quality tier has them

    int loadOrder() const override { return 1000; }
    bool isOn() const override { return m_On; }
    void OnAfterSceneLoaded(bool isRuntimeScene) override;
    void SetCullingGroupCamera(Camera* camera) override;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(R4OEffectCullGroupSphereManager, (Component),
                         (m_MaxRadius, m_Roots, m_R4OCullGroupSphereData, m_Distances, m_On), (), ())

private:
    void SetCullingGroupBoundingDistances(const R4OQualitySettings& settings, R4OQualityGlobalSettings::Mode);
    std::unique_ptr<CullingGroup> m_CullingGroup;
    std::vector<float> runtimeDistances_;
};

}  // namespace client
