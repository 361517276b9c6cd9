#include "client/hud/overhead/HUDProjection.h"

#include "client/frame/GameFrame.h"

namespace client {

// The matrices of the map's camera and of the UI camera are computed once per frame, so that each position costs only
// two matrix-vector products.
HUDProjection::HUDProjection(const Camera& world) {
    const PixelRect picture = world.pixelRect();
    const float width = float(picture.width) / 2, height = float(picture.height) / 2;
    const float x = float(picture.x) + width, y = float(picture.y) + height;
    const Matrix4 view = world.view(), toPixels{{width, 0, 0, 0, 0, height, 0, 0, 0, 0, 1, 0, x, y, 0, 1}};
    const Matrix4 m = toPixels * world.projection() * view;
    for (int column = 0; column < 4; ++column)
        toScreen_[size_t(column)] = {m(0, column), m(1, column), -view(2, column), m(3, column)};
}

// The camera with projection p draws the point (x, y, z) of its view space at the pixel start + half * (1 + (p(0, 0) *
// x + p(0, 2) * z + p(0, 3)) / w), where w is p(3, 2) * z + p(3, 3); y works alike. Solved for x, this is a linear
// combination of (pixel * w), z and a constant: a row of `toEye`.
void HUDProjection::UndoCamera(int uiCameraIndex, const Transform& parent) {
    const Camera* camera = GameFrame::UICamera.GetCamera(uiCameraIndex);
    if (!camera) throw OutOfRange(fmt::format("the interface has no camera {}", uiCameraIndex));
    const PixelRect picture = camera->pixelRect();
    const Matrix4 p = camera->projection();
    Matrix4 toEye;
    const auto solve = [&](int axis, int start, int length) {
        const float half = float(std::max(1, length)) / 2, middle = float(start) / half + 1;
        toEye(axis, axis) = 1 / (half * p(axis, axis));
        toEye(axis, 2) = -(middle * p(3, 2) + p(axis, 2)) / p(axis, axis);
        toEye(axis, 3) = -(middle * p(3, 3) + p(axis, 3)) / p(axis, axis);
    };
    solve(0, picture.x, picture.width);
    solve(1, picture.y, picture.height);
    const Matrix4 m = parent.worldToLocal() * camera->view().inverse() * toEye;
    for (int column = 0; column < 4; ++column) {
        const float sign = column == 2 ? -1 : 1;  // in view space, the camera looks along -z
        fromScreen_[size_t(column)] = Vec2{m(0, column), m(1, column)} * sign;
    }
    wAhead_ = -p(3, 2);
    wHere_ = p(3, 3);
    uiCameraIndex_ = uiCameraIndex;
    parent_ = &parent;
}

}  // namespace client
