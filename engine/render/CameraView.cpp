#include "engine/render/CameraView.h"

namespace engine {

Vec3 CameraView::WorldToViewport(const Vec3& world) const {
    const Vec3 eye = view_.Point(world);
    const Vec4 clip = projection_ * Vec4{eye.x, eye.y, eye.z, 1};
    const float w = clip.w == 0 ? 1e-6f : clip.w;
    return {clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, -eye.z};
}

Vec3 CameraView::ViewportToWorld(const Vec3& point) const {
    const Matrix4& p = projection_;
    const Vec2 clip{point.x * 2 - 1, point.y * 2 - 1};
    // Inverts x' = (p00 x + p02 z + p03) / w, where w is the distance for perspective cameras and 1 for orthographic
    // ones.
    const float z = -point.z, w = p(3, 2) * z + p(3, 3);
    const Vec3 eye{(clip.x * w - p(0, 2) * z - p(0, 3)) / p(0, 0), (clip.y * w - p(1, 2) * z - p(1, 3)) / p(1, 1), z};
    if (!fromEye_) fromEye_ = view_.inverse();
    return fromEye_->Point(eye);
}

Vec3 CameraView::WorldToScreen(const Vec3& world) const {
    const Vec3 point = WorldToViewport(world);
    return {float(picture_.x) + point.x * float(picture_.width), float(picture_.y) + point.y * float(picture_.height),
            point.z};
}
Vec3 CameraView::ScreenToWorld(const Vec3& screen) const {
    return ViewportToWorld({(screen.x - float(picture_.x)) / float(std::max(1, picture_.width)),
                            (screen.y - float(picture_.y)) / float(std::max(1, picture_.height)), screen.z});
}

}  // namespace engine
