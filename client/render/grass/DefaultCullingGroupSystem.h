// Culls grass by the engine's culling group, which tells what has changed: one clump that comes or goes, or four that
// change their level of detail, and the grass is gathered anew.
#pragma once

#include "client/render/grass/GrassTrunkData.h"
#include "client/render/grass/IGrassSystem.h"
#include "engine/render/CullingGroup.h"

namespace client {

class DefaultCullingGroupSystem : public ICullingGroupSystem {
public:
    void SetCullingGroupBoundingDistances(const std::vector<float>& distances) override;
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

    std::unique_ptr<CullingGroup> m_CullingGroup;
    int m_CullingGroupDirtyCount = CullingGroupDirtyMax;
    int newLevelFrames_ = 0;  // the distances are others: each clump's change of level counts
    bool m_RenderDirty = false;
};

}  // namespace client
