// Takes places in the world to where they lie on the interface, during one frame.
//
//     HUDProjection places(*GameFrame::mainCamera());
//     Vec3 local;
//     if (places.Find(wolf.BillBoardPosition(), 0, *sign.parent(), local)) sign.SetLocalPosition(local);
#pragma once

#include "client/Common.h"
#include "engine/render/Camera.h"

namespace client {

class HUDProjection {
public:
    explicit HUDProjection(const Camera& world);
    // As children of that parent count places. False behind the camera, where it would land mirrored before it.
    bool Find(const Vec3& place, int uiCameraIndex, const Transform& parent, Vec3& local);

private:
    void LookThrough(int uiCameraIndex, const Transform& parent);

    Matrix4 toScreen_;  // from the world: a pixel times w, how far ahead it lies, and w
    // The last ones asked for; mostly all ask for the same.
    const Transform* parent_ = nullptr;
    int uiCameraIndex_ = 0;
    float wAhead_ = 0, wHere_ = 0;  // of the interface's camera: what w grows by with the distance, and begins with
    Matrix4 fromScreen_;            // from a pixel times that w
};

}  // namespace client
