// Converts world positions to positions on the interface. An instance is only valid in the frame in which it was
// created.
//
//     HUDProjection places(*GameFrame::mainCamera());
//     Vec2 local;
//     if (places.Find(wolf.BillBoardPosition(), 0, *display.parent(), local)) display.SetLocal2D(local, 1);
#pragma once

#include "client/Common.h"
#include "engine/render/Camera.h"

namespace client {

class HUDProjection {
public:
    explicit HUDProjection(const Camera& world);
    // Sets `local` to the position in the space of `parent`. Returns false for a point behind the camera, which would
    // appear mirrored in front of it.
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
    // Computes the matrix from a pixel to the parent's plane, for the interface's camera with this index.
    void UndoCamera(int uiCameraIndex, const Transform& parent);

    // Both matrices are stored by columns: the factors of x, y and z, then the constant.
    std::array<Vec4, 4> toScreen_;  // world position to (pixel * w, depth, w), where w is that of the world's camera
    // The parameters of the last UndoCamera call. Most displays share them.
    const Transform* parent_ = nullptr;
    int uiCameraIndex_ = 0;
    float wAhead_ = 0, wHere_ = 0;  // the clip-space w for the interface's camera is wAhead_ * depth + wHere_
    // converts (pixel * w of the interface's camera, depth) to a position in the parent's plane
    std::array<Vec2, 4> fromScreen_;
};

}  // namespace client
