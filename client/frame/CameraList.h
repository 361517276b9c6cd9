// Cameras by number, in the order in which they were added. `GameFrame::UICamera` lists the cameras of the interface.
#pragma once

#include "client/Common.h"
#include "engine/render/Camera.h"

namespace client {

class CameraList {
public:
    int Count() const { return int(m_Cameras.size()); }
    bool HasCamera(int index) const { return index >= 0 && index < Count(); }
    bool HasCamera() const { return hasCamera; }  // whether a camera was ever added

    void AddCamera(Camera* camera);
    void AddCamera(const std::vector<Camera*>& cameras);
    // Returns the camera with this number. Returns null if there is none or it has been destroyed.
    Camera* GetCamera(int index) const { return HasCamera(index) ? m_Cameras[size_t(index)].get() : nullptr; }
    bool TryGetCamera(int index, Camera*& camera) const { return (camera = GetCamera(index)) != nullptr; }

    void Enable(bool enable);
    void Enable(int index, bool enable);

    // Convert positions between the screen and the world. They throw if there is no such camera.
    Vec3 ScreenToWorldPoint(int index, const Vec3& screenPosition) const {
        return At(index).ScreenToWorld(screenPosition);
    }
    Vec3 WorldToScreenPoint(int index, const Vec3& worldPosition) const {
        return At(index).WorldToScreen(worldPosition);
    }
    // Returns the place that appears in the target camera where `worldPosition` appears in the source camera.
    Vec3 TransferWorldPosition(int sourceIndex, int targetIndex, const Vec3& worldPosition) const {
        return ScreenToWorldPoint(targetIndex, WorldToScreenPoint(sourceIndex, worldPosition));
    }

private:
    Camera& At(int index) const;

    std::vector<Ref<Camera>> m_Cameras;
    bool hasCamera = false;
};

}  // namespace client
