// Takes places in the world to where they lie on the interface, during one frame.
//
//     HUDProjection places(*GameFrame::mainCamera());
//     Vec3 local;
//     if (places.Find(wolf.BillBoardPosition(), 0, *sign.parent(), local)) sign.SetLocalPosition(local);
#pragma once

#include "client/Common.h"
#include "engine/render/CameraView.h"

namespace client {

class HUDProjection {
public:
    explicit HUDProjection(const Camera& world) : world_(world) {}
    // As children of that parent count places. False behind the camera, where it would land mirrored before it.
    bool Find(const Vec3& place, int uiCameraIndex, const Transform& parent, Vec3& local);

private:
    CameraView world_;
    // The last ones asked for; mostly all ask for the same.
    std::optional<CameraView> interface_;
    int uiCameraIndex_ = 0;
    const Transform* parent_ = nullptr;
    Matrix4 toParent_;
};

}  // namespace client
