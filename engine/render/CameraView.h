// How a camera sees at one moment, for who takes many places through it. Places are those of `Camera`.
//
//     const CameraView eye(camera);
//     for (Sign& each : signs) each.onScreen = eye.WorldToScreen(each.place);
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
