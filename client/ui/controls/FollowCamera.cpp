#include "client/ui/controls/FollowCamera.h"

#include "client/scene/SceneDefault.h"
#include "engine/render/Texture.h"

namespace client {

void FollowCamera::Awake() {
    InitCamera(1 << SceneDefault::LAYER_3DGUI);
}

void FollowCamera::InitCamera(int mask) {
    Camera& camera = sceneObject().GetOrAddComponent<Camera>();
    mCamera = &camera;
    camera.orthographic = true;
    camera.clearFlags = CameraClearFlags::SolidColor;
    camera.backgroundColor = {0, 0, 0, 0};
    camera.farPlane = 30;
    camera.cullingMask = mask;
    camera.allowHDR = allowHDR;
}

void FollowCamera::EnableCamera(bool enable) {
    if (mCamera) mCamera->SetEnabled(enable);
}
void FollowCamera::SetRendertexture(RenderTexture* texture) {
    if (mCamera) mCamera->SetTargetTexture(texture);
}
void FollowCamera::SetCameraMask(int mask) {
    if (mCamera) mCamera->cullingMask |= mask;
}

void FollowCamera::SetCamera(float size, const Vec3& position, const Vec3& rotation, Transform* lookAt) {
    if (mCamera) mCamera->orthographicSize = size;
    _floatThreshold = size * 0.2f;
    const Quat turn = Quat::Euler({rotation.x, 180 - rotation.y, rotation.z});
    Vec3 place = turn * Vec3{position.x, position.y, -std::clamp(position.z, _distanceMin, _distanceMax)};
    _followNode = lookAt;
    _followMode = lookAt != nullptr;
    _orgPosition = NodePosition();
    transform().SetLocalRotation(turn);
    transform().SetLocalPosition(place + _orgPosition);
}

void FollowCamera::SetCamera(float size, float rotationY) {
    if (mCamera) mCamera->orthographicSize = size;
    transform().SetLocalRotation(Quat::identity);
    _followMode = false;
}

// As seen from the camera's parent: where the actor walks, the camera goes along anyway.
Vec3 FollowCamera::NodePosition() const {
    if (!_followNode) return {};
    const Transform* parent = transform().parent();
    return parent ? parent->InverseTransformPoint(_followNode->position()) : _followNode->position();
}

void FollowCamera::Update() {
    if (!_followMode || !_followNode) return;
    const Vec3 drift = NodePosition() - _orgPosition;
    if (drift.sqrLength() <= _floatThreshold) return;
    _orgPosition += drift;
    transform().SetLocalPosition(transform().localPosition() + drift);
}

}  // namespace client
