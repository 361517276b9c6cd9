// Tests many bounding spheres against a camera on worker threads, between Update() and LateUpdate() of a frame.
//
//     JobCullingGroupProxy& trees = host.GetJobCullingGroupProxy("trees");
//     trees.onDataSource = [](JobCullingGroupProxy& group) { group.jobCullingGroup.BundingSphereInfoList = ...; };
//     trees.onVisibleIndexResult = [](JobCullingGroupProxy& group) {
//         for (int i : group.jobCullingGroup.VisibleCellIndexList) ... };
//
// The lists must not be accessed while the jobs run.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/jobs/ThreadPool.h"
#include "engine/math/Shapes.h"

namespace engine {
class Camera;
}

namespace client {

enum class BoundingSphereVisibility { Invisible = -1, Visible = 1 };
enum class CameraCullingMode { Frustum = 0, Complete360 = 1 };

struct BoundingSphereInfo {
    Vec4 BoundingSphere;           // xyz: centre, w: radius
    int CurrentDistanceBand = -1;  // -1: beyond the last distance
    int PreviousDistanceBand = 0;  // the band that was reported last
    BoundingSphereVisibility Visibility = BoundingSphereVisibility::Invisible;
    // the visibility that was reported last
    BoundingSphereVisibility LastVisisbility = BoundingSphereVisibility::Invisible;
    bool Enabled = true;
};

struct JobCullingGroupEvent {
    int Index;
    bool IsVisible;
    int CurrentDistanceBand, PreviousDistanceBand;
};

class JobCullingGroup {
public:
    using StateChanged = std::function<void(const JobCullingGroupEvent&)>;
    std::vector<float> DistanceBandList;  // ascending; spheres beyond the last distance are invisible
    std::vector<BoundingSphereInfo> BundingSphereInfoList;
    std::vector<int> VisibleCellIndexList;
    engine::Ref<Camera> TargetCamera;
    CameraCullingMode cameraCullingMode = CameraCullingMode::Frustum;
    StateChanged OnStateChanged, OnDistanceBandStateChanged;
    bool ProcessStateEvent = false;

    JobCullingGroup();
    ~JobCullingGroup() { Complete(); }
    JobCullingGroup(const JobCullingGroup&) = delete;

    void SetFloatingOriginOffset(const Vec3& offset) { floatingOriginOffset_ = offset; }
    void Cull();
    void Complete();
    // Report the changes of the last completed cull. Both throw InvalidOperation unless ProcessStateEvent is set.
    void ProcessEvents();
    void ProcessDistanceBandEvents();

private:
    void Run();
    void Test(BoundingSphereInfo& sphere) const;

    JobHandle job_;
    Vec3 floatingOriginOffset_, eye_;
    std::array<Plane, 6> planes_;
};

struct JobCullingGroupProxy {
    std::string name;
    JobCullingGroup jobCullingGroup;
    std::function<void(JobCullingGroupProxy&)> onVisibleIndexResult;
    // called once, before the first cull, to fill the group's list of spheres
    std::function<void(JobCullingGroupProxy&)> onDataSource;

    void Cull();
    void Complete();
};

// Tests the bounding spheres of any number of named groups in each frame.
class JobCullingGroupSystemBriskBehaviour : public Component {
public:
    // Creates the group if there is none with this name.
    JobCullingGroupProxy& GetJobCullingGroupProxy(const std::string& inputName);
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override { m_JobCullingGroupProxy.clear(); }
    BOOST_DESCRIBE_CLASS(JobCullingGroupSystemBriskBehaviour, (Component), (), (), ())

private:
    std::vector<std::unique_ptr<JobCullingGroupProxy>> m_JobCullingGroupProxy;
};

}  // namespace client
