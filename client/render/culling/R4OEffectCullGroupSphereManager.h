// Lets a map's particle effects rest while nobody sees them. The packer groups them into spheres.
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
    std::vector<Ref<Transform>> m_Roots;  // where effects are gathered
    std::vector<R4OCullGroupSphereData> m_R4OCullGroupSphereData;
    std::vector<float> m_Distances{50};
    bool m_On = true;

    const std::vector<float>& runtimeDistances() const { return runtimeDistances_; }  // as the quality tier has them

    int loadOrder() const override { return 1000; }
    bool isOn() const override { return m_On; }
    void OnAfterSceneLoaded(bool isRuntimeScene) override;
    void SetCullingGroupCamera(Camera* camera) override;

    // For who prepares the map. Tells effects that have gone; takes those that are in a sphere out of a list; lets all
    // play as if there were no spheres.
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
