/*
 * Culls spheres by view and distance in a background job. Cull() copies what it needs from the
 * camera and starts the job, which tests the spheres in parallel and then lists the visible ones.
 * Complete() must return before the results are read. The two event functions compare these
 * results with the values they reported last, and the component at the end runs all named groups
 * once per frame.
 */
#include "client/render/culling/JobCullingGroup.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Transform.h"
#include "engine/jobs/ParallelFor.h"
#include "engine/render/Camera.h"

namespace client {

JobCullingGroup::JobCullingGroup() = default;

void JobCullingGroup::Cull() {
    Complete();
    // The job appends to this list, so it can only be cleared after Complete(). Without a camera
    // or spheres it stays empty.
    VisibleCellIndexList.clear();
    if (!TargetCamera || BundingSphereInfoList.empty()) return;
    planes_ = TargetCamera->frustum().planes;
    eye_ = TargetCamera->transform().position();
    job_ = ThreadPool::Shared().Start([this](const Job&) { Run(); });
}

// Splits the work into large batches: a few hundred spheres take less time than waking another thread.
void JobCullingGroup::Run() {
    constexpr size_t batch = 2048;
    ParallelFor(BundingSphereInfoList.size(), batch, [this](size_t begin, size_t end) {
        for (size_t i = begin; i < end; ++i) Test(BundingSphereInfoList[i]);
    });
    // This pass runs on one thread, so the list needs no lock and its indices are ascending.
    for (size_t i = 0; i < BundingSphereInfoList.size(); ++i) {
        const BoundingSphereInfo& sphere = BundingSphereInfoList[i];
        if (sphere.Enabled && sphere.Visibility == BoundingSphereVisibility::Visible)
            VisibleCellIndexList.push_back(int(i));
    }
}

void JobCullingGroup::Test(BoundingSphereInfo& sphere) const {
    // A disabled sphere keeps its last results, which is why Run() checks Enabled again.
    if (!sphere.Enabled) return;
    const Vec4& s = sphere.BoundingSphere;
    const Vec3 center = Vec3{s.x, s.y, s.z} + floatingOriginOffset_;
    bool visible = true;
    // A sphere fails only if it lies entirely behind one plane. In Complete360 mode only the
    // distance counts.
    if (cameraCullingMode == CameraCullingMode::Frustum)
        for (size_t i = 0; visible && i < planes_.size(); ++i) visible = planes_[i].Distance(center) >= -s.w;
    const float distance = Distance(center, eye_);
    // With distances 20 and 60, a sphere at 10 is in band 0, one at 20 in band 1, and one at 60
    // gets -1 and is invisible. An empty list makes every enabled sphere invisible.
    const auto band = std::upper_bound(DistanceBandList.begin(), DistanceBandList.end(), distance);
    const bool within = band != DistanceBandList.end();
    sphere.CurrentDistanceBand = within ? int(band - DistanceBandList.begin()) : -1;
    sphere.Visibility = visible && within ? BoundingSphereVisibility::Visible : BoundingSphereVisibility::Invisible;
}

void JobCullingGroup::Complete() {
    if (JobHandle job = std::exchange(job_, nullptr)) job->Wait();
}

void JobCullingGroup::ProcessEvents() {
    if (!ProcessStateEvent) throw InvalidOperation("this culling group records no events: ProcessStateEvent is off");
    for (size_t i = 0; i < BundingSphereInfoList.size(); ++i) {
        BoundingSphereInfo& sphere = BundingSphereInfoList[i];
        if (std::exchange(sphere.LastVisisbility, sphere.Visibility) == sphere.Visibility) continue;
        // PreviousDistanceBand is only updated by ProcessDistanceBandEvents(). If that runs first,
        // both bands in this event are equal.
        const JobCullingGroupEvent event{int(i), sphere.Visibility == BoundingSphereVisibility::Visible,
                                         sphere.CurrentDistanceBand, sphere.PreviousDistanceBand};
        if (OnStateChanged) OnStateChanged(event);
    }
}
void JobCullingGroup::ProcessDistanceBandEvents() {
    if (!ProcessStateEvent) throw InvalidOperation("this culling group records no events: ProcessStateEvent is off");
    for (size_t i = 0; i < BundingSphereInfoList.size(); ++i) {
        BoundingSphereInfo& sphere = BundingSphereInfoList[i];
        // The stored band starts at 0, so a sphere first found in band 0 causes no event, while
        // one beyond the last distance reports a change from 0 to -1.
        const int before = std::exchange(sphere.PreviousDistanceBand, sphere.CurrentDistanceBand);
        if (before == sphere.CurrentDistanceBand) continue;
        const JobCullingGroupEvent event{int(i), sphere.Visibility == BoundingSphereVisibility::Visible,
                                         sphere.CurrentDistanceBand, before};
        if (OnDistanceBandStateChanged) OnDistanceBandStateChanged(event);
    }
}

void JobCullingGroupProxy::Cull() {
    // The callback is taken out before it is called, so it runs once even if it throws.
    if (auto source = std::exchange(onDataSource, nullptr)) source(*this);
    jobCullingGroup.Cull();
}
void JobCullingGroupProxy::Complete() {
    jobCullingGroup.Complete();
    if (onVisibleIndexResult) onVisibleIndexResult(*this);
}

JobCullingGroupProxy& JobCullingGroupSystemBriskBehaviour::GetJobCullingGroupProxy(const std::string& inputName) {
    for (const auto& each : m_JobCullingGroupProxy)
        if (each->name == inputName) return *each;
    // Groups are allocated one by one, so references returned earlier stay valid when the list
    // grows.
    m_JobCullingGroupProxy.push_back(std::make_unique<JobCullingGroupProxy>());
    m_JobCullingGroupProxy.back()->name = inputName;
    return *m_JobCullingGroupProxy.back();
}
void JobCullingGroupSystemBriskBehaviour::Update() {
    // Loops by index because a data source may create another group, which would invalidate
    // iterators.
    for (size_t i = 0; i < m_JobCullingGroupProxy.size(); ++i) m_JobCullingGroupProxy[i]->Cull();
}
void JobCullingGroupSystemBriskBehaviour::LateUpdate() {
    for (size_t i = 0; i < m_JobCullingGroupProxy.size(); ++i) {
        try {
            m_JobCullingGroupProxy[i]->Complete();
        } catch (const std::exception& e) {
            LogException(e, m_JobCullingGroupProxy[i]->name);  // the other groups are still processed
        }
    }
}

}  // namespace client
