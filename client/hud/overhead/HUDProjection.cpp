#include "client/hud/overhead/HUDProjection.h"

#include "client/frame/GameFrame.h"

namespace client {

// Both cameras' ways are worked out once, so that a place takes two products of a matrix and a vector.
HUDProjection::HUDProjection(const Camera& world) {
    const PixelRect picture = world.pixelRect();
    const float width = float(picture.width) / 2, height = float(picture.height) / 2;
    const float x = float(picture.x) + width, y = float(picture.y) + height;
    const Matrix4 view = world.view(), toPixels{{width, 0, 0, 0, 0, height, 0, 0, 0, 0, 1, 0, x, y, 0, 1}};
    toScreen_ = toPixels * world.projection() * view;
    for (int column = 0; column < 4; ++column) toScreen_(2, column) = -view(2, column);
}

void HUDProjection::LookThrough(int uiCameraIndex, const Transform& parent) {
    const Camera* camera = GameFrame::UICamera.GetCamera(uiCameraIndex);
    if (!camera) throw OutOfRange(fmt::format("the interface has no camera {}", uiCameraIndex));
    const PixelRect picture = camera->pixelRect();
    const Matrix4 p = camera->projection();
    Matrix4 toEye;
    const auto undo = [&](int axis, int start, int length) {
        const float pixels = float(std::max(1, length)) / 2, middle = float(start) / pixels + 1;
        toEye(axis, axis) = 1 / (pixels * p(axis, axis));
        toEye(axis, 2) = -(middle * p(3, 2) + p(axis, 2)) / p(axis, axis);
        toEye(axis, 3) = -(middle * p(3, 3) + p(axis, 3)) / p(axis, axis);
    };
    undo(0, picture.x, picture.width);
    undo(1, picture.y, picture.height);
    fromScreen_ = parent.worldToLocal() * camera->view().inverse() * toEye;
    wAhead_ = -p(3, 2);
    wHere_ = p(3, 3);
    uiCameraIndex_ = uiCameraIndex;
    parent_ = &parent;
}

bool HUDProjection::Find(const Vec3& place, int uiCameraIndex, const Transform& parent, Vec3& local) {
    const Vec4 seen = toScreen_ * Vec4{place.x, place.y, place.z, 1};
    const float ahead = seen.z;
    if (!(ahead > 0)) return false;
    if (parent_ != &parent || uiCameraIndex_ != uiCameraIndex) LookThrough(uiCameraIndex, parent);
    const float w = (wAhead_ * ahead + wHere_) / seen.w;
    local = fromScreen_.Point({seen.x * w, seen.y * w, -ahead});
    return true;
}

}  // namespace client
