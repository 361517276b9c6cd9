#include "client/ui/models/FollowCamera.h"

#include "client/frame/config/SceneDefault.h"
#include "client/render/shader/ShaderHelper.h"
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
    _testSize = size;
    _testPostion = position;
    _testRotaion = rotation;
    if (mCamera) mCamera->orthographicSize = size;
    _floatThreshold = size * 0.2f;
    const Quat turn = Quat::Euler({rotation.x, 180 - rotation.y, rotation.z});
    Vec3 place = turn * Vec3{position.x, position.y, -Clamp(position.z, _distanceMin, _distanceMax)};
    _followNode = lookAt;
    _followMode = lookAt != nullptr;
    _orgPosition = NodePosition();
    transform().SetLocalRotation(turn);
    transform().SetLocalPosition(place + _orgPosition);
}

void FollowCamera::SetCamera(float size, float rotationY) {
    if (mCamera) mCamera->orthographicSize = size;
    RotationY = rotationY;
    transform().SetLocalRotation(Quat::identity);
    _followMode = false;
}

// Returns the position of the followed point relative to the camera's parent, which moves along with the actor.
Vec3 FollowCamera::NodePosition() const {
    if (!_followNode) return {};
    const Transform* parent = transform().parent();
    return parent ? parent->InverseTransformPoint(_followNode->position()) : _followNode->position();
}

void FollowCamera::Update() {
    if (_followMode && _followNode) {
        const Vec3 drift = NodePosition() - _orgPosition;
        if (drift.sqrLength() > _floatThreshold) {
            _orgPosition += drift;
            transform().SetLocalPosition(transform().localPosition() + drift);
        }
    }
    if (_isTestUpdate) PreView();
}

void FollowCamera::PreView() {
    if (!mCamera) return;
    InitCamera(-1);
    if (_followMode && !_followNode) return;
    SetCamera(_testSize, Vec3(_testPostion), Vec3(_testRotaion), _followMode ? _followNode.get() : nullptr);
}
void FollowCamera::Troggle() {
    high = !high;
    ShaderHelper::EnableHighEffectModel(high);
}
float FollowCamera::ClampAngle(float angle, float min, float max) {
    if (std::abs(angle) > 360) angle = std::fmod(angle, 360.0f);
    return Clamp(angle, min, max);
}

}  // namespace client
