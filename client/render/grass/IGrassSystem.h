// The interfaces between the component that draws grass and the one that culls it.
#pragma once

#include "client/frame/JobSystemScheduler.h"
#include "engine/render/Camera.h"

namespace client {

class GrassTrunkData;

class IGrassSystem {
public:
    virtual void SetDirty() = 0;  // requests that the visible plants are collected again
    virtual void ClearBuffer() = 0;
    virtual void AddBuffer(const GrassTrunkData& data) = 0;  // adds a visible clump
    virtual void Render() = 0;
    // whether `Render` must be called in every frame, because no command buffer repeats the draw calls
    virtual bool drawsEachFrame() const = 0;

protected:
    ~IGrassSystem() = default;
};

// Base class of the two ways to cull grass. Sits on the same object as the component that draws it.
class ICullingGroupSystem : public Component, public JobSystemScheduler::IJobSystemSchedulerUpdateJob {
public:
    // Keeps the visibility and distance band of each clump in `data` up to date, and makes `owner` collect the visible
    // ones, until `owner` is destroyed.
    void SetGrassTrunkData(std::vector<GrassTrunkData>& data, IGrassSystem& owner) {
        m_Trunks = &data;
        m_Owner = &owner;
        OnTrunksChanged();
        SetCullingCamera(m_TargetCamera.get());
    }
    // Sets the camera that culls the grass, and collects all clumps again for it. Ignores null.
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

    std::vector<GrassTrunkData>* m_Trunks = nullptr;  // valid while m_Owner exists
    Ref<IGrassSystem> m_Owner;
    Ref<Camera> m_TargetCamera;
};

}  // namespace client
