// Stops a map's particle effects from emitting while they are out of view. The packer groups them into spheres.
#pragma once

#include "client/render/culling/R4OCullGroupSphere.h"
#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "client/render/quality/R4OQualityGlobalSettings.h"
#include "engine/core/Transform.h"

namespace client {

class R4OEffectCullGroupSphereManager : public Component,
                                        public IT4MSceneLoadedListener,
                                        public IT4MSceneExportListener {
public:
    float m_MaxRadius = 10;
    std::vector<Ref<Transform>> m_Roots;  // the packer searches for effects below these
    std::vector<R4OCullGroupSphereData> m_R4OCullGroupSphereData;
    std::vector<float> m_Distances{50};
    bool m_On = true;

    // returns the distances of the distance bands, scaled by the quality tier
    const std::vector<float>& runtimeDistances() const { return runtimeDistances_; }

    int loadOrder() const override { return 1000; }
    bool isOn() const override { return m_On; }
    void OnAfterSceneLoaded(bool isRuntimeScene) override;
    void SetCullingGroupCamera(Camera* camera) override;

    // Only used by the tools that prepare a map. Check() logs effects that no longer exist; Check(particleSysAll)
    // removes all effects that belong to a sphere from `particleSysAll`. Restore() deletes the spheres and lets all
    // effects play.
    void Check() const;
    void Check(std::vector<ParticleSystem*>& particleSysAll) const;
    void Restore();
    void OnAfterSceneExport() override;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(R4OEffectCullGroupSphereManager, (Component),
                         (m_MaxRadius, m_Roots, m_R4OCullGroupSphereData, m_Distances, m_On, Restore,
                          OnAfterSceneExport),
                         (), ())

private:
    void SetCullingGroupBoundingDistances(const R4OQualitySettings& settings, R4OQualityGlobalSettings::Mode);
    std::unique_ptr<CullingGroup> m_CullingGroup;
    std::vector<float> runtimeDistances_;
};

}  // namespace client
