// Culls grass by the engine's culling group, which tells what has changed: one clump that comes or goes, or four that
// change their level of detail, and the grass is gathered anew.
#pragma once

#include "client/frame/JobSystemScheduler.h"
#include "client/render/grass/GrassTrunkData.h"
#include "client/render/grass/IGrassSystem.h"
#include "engine/render/CullingGroup.h"

namespace client {

class DefaultCullingGroupSystem : public Component,
                                  public ICullingGroupSystem,
                                  public JobSystemScheduler::IJobSystemSchedulerUpdateJob {
public:
    void SetGrassTrunkData(std::vector<GrassTrunkData>& data, IGrassSystem& owner) override;
    void SetCullingGroupBoundingDistances(const std::vector<float>& distances) override;
    void SetCullingCamera(Camera* camera) override;
    int boundingSphereCount() const override { return m_Trunks ? int(m_Trunks->size()) : 0; }

    int OnUpdate() override;
    void OnLateUpdate() override;
    void Start() override { JobSystemScheduler::Instance().AddUpdateJob(this); }
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(DefaultCullingGroupSystem, (Component), (), (), ())

private:
    static constexpr int CullingGroupDirtyMax = 4;
    void OnCullingGroupEventStateChange(const CullingGroupEvent& event);
    bool ShouldUpdate();

    std::unique_ptr<CullingGroup> m_CullingGroup;
    std::vector<GrassTrunkData>* m_Trunks = nullptr;
    IGrassSystem* m_Owner = nullptr;
    Ref<Camera> m_TargetCamera;
    int m_CullingGroupDirtyCount = CullingGroupDirtyMax;
    int newLevelFrames_ = 0;  // the distances are others: each clump's change of level counts
    bool m_RenderDirty = false;
};

}  // namespace client
