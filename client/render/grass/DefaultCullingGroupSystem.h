// Culls grass with the engine's culling group, which reports changes. The visible clumps are collected again as soon as
// one clump has appeared or disappeared, or four have changed their level of detail.
#pragma once

#include "client/render/grass/GrassTrunkData.h"
#include "client/render/grass/IGrassSystem.h"
#include "engine/render/CullingGroup.h"

namespace client {

class DefaultCullingGroupSystem : public ICullingGroupSystem {
public:
    void SetCullingGroupBoundingDistances(const std::vector<float>& distances) override;
    void OnEnable() override;
    void OnDisable() override;
    int OnUpdate() override;
    void OnLateUpdate() override;
    void OnDestroy() override { m_CullingGroup.reset(); }

    BOOST_DESCRIBE_CLASS(DefaultCullingGroupSystem, (ICullingGroupSystem), (), (), ())

private:
    static constexpr int CullingGroupDirtyMax = 4;
    void OnTrunksChanged() override;
    void OnCameraChanged() override;
    void OnCullingGroupEventStateChange(const CullingGroupEvent& event);
    bool ShouldUpdate();
    void OnPreRender(Camera& camera);
    void Collect();

    std::unique_ptr<CullingGroup> m_CullingGroup;
    int m_CullingGroupDirtyCount = CullingGroupDirtyMax;
    // frames left after a change of the distances; meanwhile a single clump's new level of detail is enough to collect
    // the grass again
    int newLevelFrames_ = 0;
    bool m_RenderDirty = false;
};

}  // namespace client
