// Culls grass on worker threads, in every frame.
#pragma once

#include "client/render/culling/JobCullingGroup.h"
#include "client/render/grass/GrassTrunkData.h"
#include "client/render/grass/IGrassSystem.h"

namespace client {

class JobSystemCullingGroupSystem : public ICullingGroupSystem {
public:
    // Sets the distances of the levels of detail. Has no effect after the first frame.
    void SetCullingGroupBoundingDistances(const std::vector<float>& distances) override {
        m_RuntimeDistances = distances;
    }
    int OnUpdate() override;
    void OnLateUpdate() override;

    BOOST_DESCRIBE_CLASS(JobSystemCullingGroupSystem, (ICullingGroupSystem), (), (), ())

private:
    void OnTrunksChanged() override;
    void OnCameraChanged() override;
    void Initialize_JobCullingGroup(JobCullingGroup& group) const;
    void UpdateInstancingData_JobCullingGroup(const JobCullingGroup& group);

    std::unique_ptr<JobCullingGroupProxy> m_JobCullingGroupProxy;
    std::vector<float> m_RuntimeDistances;
    bool culls_ = false;
};

}  // namespace client
