// Takes places in the world to where they lie on the interface, during one frame.
//
//     HUDProjection places(*GameFrame::mainCamera());
//     Vec2 local;
//     if (places.Find(wolf.BillBoardPosition(), 0, *sign.parent(), local)) sign.SetLocal2D(local, 1);
#pragma once

#include "client/Common.h"
#include "engine/render/Camera.h"

namespace client {

class HUDProjection {
public:
    explicit HUDProjection(const Camera& world);
    // As children of that parent count places. False behind the camera, where it would land mirrored before it.
    bool Find(const Vec3& place, int uiCameraIndex, const Transform& parent, Vec2& local) {
        const Vec4 seen = toScreen_[0] * place.x + toScreen_[1] * place.y + toScreen_[2] * place.z + toScreen_[3];
        const float ahead = seen.z;
        if (!(ahead > 0)) return false;
        if (parent_ != &parent || uiCameraIndex_ != uiCameraIndex) UndoCamera(uiCameraIndex, parent);
        const float w = (wAhead_ * ahead + wHere_) / seen.w;
        local = fromScreen_[0] * (seen.x * w) + fromScreen_[1] * (seen.y * w) + fromScreen_[2] * ahead + fromScreen_[3];
        return true;
    }

private:
    // Works out the way from a pixel to the parent's plane, through that camera of the interface.
    void UndoCamera(int uiCameraIndex, const Transform& parent);

    // Both by columns: what each number of a place adds, and where all of it begins.
    std::array<Vec4, 4> toScreen_;  // from the world: a pixel times w, how far ahead it lies, and w
    // The last ones asked for; mostly all ask for the same.
    const Transform* parent_ = nullptr;
    int uiCameraIndex_ = 0;
    float wAhead_ = 0, wHere_ = 0;    // of the interface's camera: what w grows by with the distance, and begins with
    std::array<Vec2, 4> fromScreen_;  // from a pixel times that w, and how far ahead it lies
};

}  // namespace client
