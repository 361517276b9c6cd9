/*
 * Feeds the clumps' spheres to a culling group and turns its results into draws by the owner.
 * OnUpdate starts the culling and OnLateUpdate completes it. Two callbacks link the proxy to this
 * class: one supplies spheres and distances, the other handles the visible indices.
 */
#include "client/render/grass/JobSystemCullingGroupSystem.h"

namespace client {

void JobSystemCullingGroupSystem::OnTrunksChanged() {
    m_JobCullingGroupProxy = std::make_unique<JobCullingGroupProxy>();
    m_JobCullingGroupProxy->onDataSource = [this](auto& group) { Initialize_JobCullingGroup(group.jobCullingGroup); };
    m_JobCullingGroupProxy->onVisibleIndexResult = [this](auto& group) {
        UpdateInstancingData_JobCullingGroup(group.jobCullingGroup);
    };
}

// Culls at once if another camera takes over. Otherwise, the first picture after a cut would show bare ground.
void JobSystemCullingGroupSystem::OnCameraChanged() {
    m_JobCullingGroupProxy->jobCullingGroup.TargetCamera = m_TargetCamera;
    // SetGrassTrunkData gets here right after creating the proxy, when onDataSource has just been
    // set. Such a proxy is left to OnUpdate.
    const bool isNew = bool(m_JobCullingGroupProxy->onDataSource);
    if (isNew || !works() || m_Owner->drawsEachFrame()) return;
    m_JobCullingGroupProxy->Cull();
    m_JobCullingGroupProxy->Complete();
}

void JobSystemCullingGroupSystem::Initialize_JobCullingGroup(JobCullingGroup& group) const {
    group.DistanceBandList = m_RuntimeDistances;
    group.BundingSphereInfoList.clear();
    // Keeps the order of m_Trunks, because a visible index is later used for both lists.
    for (const GrassTrunkData& trunk : *m_Trunks)
        group.BundingSphereInfoList.push_back(
            {.BoundingSphere = {trunk.centerPos.x, trunk.centerPos.y, trunk.centerPos.z, trunk.radius()}});
}

int JobSystemCullingGroupSystem::OnUpdate() {
    culls_ = works();
    if (culls_) m_JobCullingGroupProxy->Cull();
    return culls_ ? 1 : 0;
}
void JobSystemCullingGroupSystem::OnLateUpdate() {
    // culls_ pairs Complete with a started Cull, even if the component is disabled in between. The
    // owner is checked again, as m_Trunks is valid only while it exists.
    if (std::exchange(culls_, false) && m_Owner) m_JobCullingGroupProxy->Complete();
}

void JobSystemCullingGroupSystem::UpdateInstancingData_JobCullingGroup(const JobCullingGroup& group) {
    m_Owner->ClearBuffer();
    for (int index : group.VisibleCellIndexList) {
        GrassTrunkData& trunk = (*m_Trunks)[size_t(index)];
        trunk.isVisible = true;
        // AddBuffer picks the level of detail from this index, so it must be set first.
        trunk.currentDistanceIndex = group.BundingSphereInfoList[size_t(index)].CurrentDistanceBand;
        m_Owner->AddBuffer(trunk);
    }
    m_Owner->Render();
}

}  // namespace client
