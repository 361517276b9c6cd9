// What draws grass and what culls it know of each other.
#pragma once

#include "client/frame/JobSystemScheduler.h"
#include "engine/render/Camera.h"

namespace client {

class GrassTrunkData;

class IGrassSystem {
public:
    virtual void SetDirty() = 0;  // something changed: it has to be gathered anew
    virtual void ClearBuffer() = 0;
    virtual void AddBuffer(const GrassTrunkData& data) = 0;  // a clump that is seen
    virtual void Render() = 0;
    virtual bool drawsEachFrame() const = 0;  // nothing repeats what it draws

protected:
    ~IGrassSystem() = default;
};

// On the object of the grass. How it culls is up to the two kinds.
class ICullingGroupSystem : public Component, public JobSystemScheduler::IJobSystemSchedulerUpdateJob {
public:
    // It moves the clumps' visibility and bands, and asks `owner` to gather them, until that one dies.
    void SetGrassTrunkData(std::vector<GrassTrunkData>& data, IGrassSystem& owner) {
        m_Trunks = &data;
        m_Owner = &owner;
        OnTrunksChanged();
        SetCullingCamera(m_TargetCamera.get());
    }
    // None: nothing changes. Else all is gathered anew.
    void SetCullingCamera(Camera* camera) {
        if (!camera) return;
        m_TargetCamera = camera;
        if (m_Trunks) OnCameraChanged();
    }
    virtual void SetCullingGroupBoundingDistances(const std::vector<float>& distances) = 0;
    int boundingSphereCount() const { return m_Trunks ? int(m_Trunks->size()) : 0; }

    void Start() override { JobSystemScheduler::Instance().AddUpdateJob(this); }

    BOOST_DESCRIBE_CLASS(ICullingGroupSystem, (Component), (), (), ())

protected:
    virtual void OnTrunksChanged() = 0;
    virtual void OnCameraChanged() = 0;
    bool works() const { return m_Owner && enabled(); }

    std::vector<GrassTrunkData>* m_Trunks = nullptr;  // good while the owner lives
    Ref<IGrassSystem> m_Owner;
    Ref<Camera> m_TargetCamera;
};

}  // namespace client
