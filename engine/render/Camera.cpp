#include "engine/render/Camera.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Transform.h"
#include "engine/render/CameraView.h"
#include "engine/render/CommandBuffer.h"
#include "engine/render/Render.h"

namespace engine {

static std::vector<Camera*> cameras;

Signal<void(Camera&)> Camera::preCull, Camera::preRender, Camera::postRender;

const std::vector<Camera*>& Camera::all() {
    return cameras;
}
void Camera::OnEnable() {
    cameras.push_back(this);
}
void Camera::OnDisable() {
    std::erase(cameras, this);
}

PixelRect ImagePass::partToChange(const Camera& camera) const {
    return camera.pixelRect();
}

Camera* Camera::main() {
    for (Camera* camera : cameras)
        if (camera->sceneObject().tag() == "MainCamera") return camera;
    return nullptr;
}

PixelRect Camera::pixelRect() const {
    const int width = target_ ? target_->width() : Render::screenWidth(),
              height = target_ ? target_->height() : Render::screenHeight();
    const int left = int(std::lround(viewport.x * float(width))), bottom = int(std::lround(viewport.y * float(height)));
    return {left, bottom, int(std::lround(viewport.xMax() * float(width))) - left,
            int(std::lround(viewport.yMax() * float(height))) - bottom};
}

float Camera::aspect() const {
    if (aspect_ > 0) return aspect_;
    PixelRect rect = pixelRect();
    return rect.width > 0 && rect.height > 0 ? float(rect.width) / float(rect.height) : 1;
}

Matrix4 Camera::view() const {
    return view_ ? *view_ : Matrix4::View(transform().position(), transform().rotation());
}

Matrix4 Camera::projection() const {
    if (projection_) return *projection_;
    if (!orthographic) return Matrix4::Perspective(fieldOfView, aspect(), nearPlane, farPlane);
    const float height = orthographicSize, width = height * aspect();
    return Matrix4::Ortho(-width, width, -height, height, nearPlane, farPlane);
}

// Replaces only the row that computes depth, so that depth is nearest on the plane and farthest in the opposite corner
// of the view.
Matrix4 Camera::ObliqueProjection(const Vec4& clipPlane) const {
    Matrix4 oblique = projection();
    auto side = [](float value) { return value > 0 ? 1.0f : value < 0 ? -1.0f : 0.0f; };
    const Vec4 corner = oblique.inverse() * Vec4{side(clipPlane.x), side(clipPlane.y), 1, 1};
    const float reach =
        clipPlane.x * corner.x + clipPlane.y * corner.y + clipPlane.z * corner.z + clipPlane.w * corner.w;
    if (reach == 0) return oblique;
    const Vec4 plane = clipPlane * (2 / reach);
    oblique(2, 0) = plane.x - oblique(3, 0);
    oblique(2, 1) = plane.y - oblique(3, 1);
    oblique(2, 2) = plane.z - oblique(3, 2);
    oblique(2, 3) = plane.w - oblique(3, 3);
    return oblique;
}

Vec3 Camera::WorldToViewport(const Vec3& world) const {
    return CameraView(*this).WorldToViewport(world);
}
Vec3 Camera::ViewportToWorld(const Vec3& point) const {
    return CameraView(*this).ViewportToWorld(point);
}
Vec3 Camera::WorldToScreen(const Vec3& world) const {
    return CameraView(*this).WorldToScreen(world);
}
Vec3 Camera::ScreenToWorld(const Vec3& screen) const {
    return CameraView(*this).ScreenToWorld(screen);
}
Ray Camera::ScreenRay(Vec2 screen) const {
    const PixelRect rect = pixelRect();
    return ViewportRay({(screen.x - float(rect.x)) / float(std::max(1, rect.width)),
                        (screen.y - float(rect.y)) / float(std::max(1, rect.height))});
}

Ray Camera::ViewportRay(Vec2 point) const {
    const Vec3 start = ViewportToWorld({point.x, point.y, nearPlane}),
               end = ViewportToWorld({point.x, point.y, farPlane});
    return {start, (end - start).normalized()};
}

void Camera::Render() {
    Render::DrawCamera(*this);
}

void Camera::CopyFrom(const Camera& other) {
    orthographic = other.orthographic;
    fieldOfView = other.fieldOfView;
    orthographicSize = other.orthographicSize;
    nearPlane = other.nearPlane;
    farPlane = other.farPlane;
    depth = other.depth;
    cullingMask = other.cullingMask;
    clearFlags = other.clearFlags;
    backgroundColor = other.backgroundColor;
    viewport = other.viewport;
    allowMSAA = other.allowMSAA;
    allowHDR = other.allowHDR;
    layerCullDistances = other.layerCullDistances;
    layerCullSpherical = other.layerCullSpherical;
    invertCulling = other.invertCulling;
    drawsShadowsOnly = other.drawsShadowsOnly;
    depthTexture = other.depthTexture;
    aspect_ = other.aspect_;
    target_ = other.target_;
    view_ = other.view_;
    projection_ = other.projection_;
}

void Camera::SetReplacementShader(Shader* shader, const std::string& tag) {
    replacement_ = shader;
    replacementTag_ = tag;
}

void Camera::AddCommandBuffer(CameraEvent when, std::shared_ptr<CommandBuffer> buffer) {
    buffers_.emplace_back(when, std::move(buffer));
}

void Camera::RemoveCommandBuffer(CameraEvent when, const std::shared_ptr<CommandBuffer>& buffer) {
    std::erase_if(buffers_, [&](auto& each) { return each.first == when && each.second == buffer; });
}

void Camera::PlayCommandBuffers(CameraEvent when) const {
    for (size_t i = 0; i < buffers_.size(); ++i)
        if (buffers_[i].first == when) buffers_[i].second->Play();
}

bool Camera::hasLayerDistances() const {
    return std::any_of(layerCullDistances.begin(), layerCullDistances.end(),
                       [](float distance) { return distance > 0; });
}

bool Camera::ReachesLayer(uint32_t layerBit, const Bounds& bounds) const {
    const float most = layerCullDistances[size_t(std::countr_zero(layerBit))];
    if (most <= 0) return true;
    const Vec3 eye = transform().position();
    if (layerCullSpherical) return bounds.SqrDistance(eye) <= most * most;
    const Vec3 forward = transform().forward(), reach{std::fabs(forward.x), std::fabs(forward.y), std::fabs(forward.z)};
    return Dot(bounds.center - eye, forward) - Dot(reach, bounds.extents) <= most;
}

}  // namespace engine
