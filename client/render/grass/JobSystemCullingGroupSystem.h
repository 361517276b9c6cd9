// Culls grass on worker threads, in every frame.
#pragma once

#include "client/frame/JobSystemScheduler.h"
#include "client/render/culling/JobCullingGroup.h"
#include "client/render/grass/GrassTrunkData.h"
#include "client/render/grass/IGrassSystem.h"

namespace client {

class JobSystemCullingGroupSystem : public Component,
                                    public ICullingGroupSystem,
                                    public JobSystemScheduler::IJobSystemSchedulerUpdateJob {
public:
    void SetGrassTrunkData(std::vector<GrassTrunkData>& data, IGrassSystem& owner) override;
    // Those before the first frame count; later ones are only kept.
    void SetCullingGroupBoundingDistances(const std::vector<float>& distances) override {
        m_RuntimeDistances = distances;
    }
    void SetCullingCamera(Camera* camera) override;
    int boundingSphereCount() const override { return m_Trunks ? int(m_Trunks->size()) : 0; }

    int OnUpdate() override;
    void OnLateUpdate() override;
    void Start() override { JobSystemScheduler::Instance().AddUpdateJob(this); }
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(JobSystemCullingGroupSystem, (Component), (), (), ())

private:
    void Initialize_JobCullingGroup(JobCullingGroup& group) const;
    void UpdateInstancingData_JobCullingGroup(const JobCullingGroup& group);

    std::unique_ptr<JobCullingGroupProxy> m_JobCullingGroupProxy;
    std::vector<GrassTrunkData>* m_Trunks = nullptr;
    IGrassSystem* m_Owner = nullptr;
    Ref<Camera> m_TargetCamera;
    std::vector<float> m_RuntimeDistances;
    bool culls_ = false;
};

}  // namespace client
