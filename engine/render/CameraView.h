// A snapshot of a camera's matrices, for converting many points at once. Coordinates are the same as in `Camera`.
//
//     const CameraView eye(camera);
//     for (Label& each : labels) each.onScreen = eye.WorldToScreen(each.position);
#pragma once

#include "engine/render/Camera.h"

namespace engine {

class CameraView {
public:
    explicit CameraView(const Camera& camera)
        : view_(camera.view()), projection_(camera.projection()), picture_(camera.pixelRect()) {}

    Vec3 WorldToScreen(const Vec3& world) const;
    Vec3 ScreenToWorld(const Vec3& screen) const;
    Vec3 WorldToViewport(const Vec3& world) const;
    Vec3 ViewportToWorld(const Vec3& point) const;

private:
    Matrix4 view_, projection_;
    PixelRect picture_;
    mutable std::optional<Matrix4> fromEye_;
};

}  // namespace engine
