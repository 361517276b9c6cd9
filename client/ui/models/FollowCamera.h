// Draws an actor for a window: it stands before one of the model's points, turned as wanted, and follows that point.
//
//     FollowCamera& camera = actor.SetFollowCameraRenderTexture(picture, SceneDefault::LAYER_3DGUI);
//     camera.SetCamera(1.2f, {0, 0.1f, 3}, {0, 20, 0}, head);
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"

namespace client {

class FollowCamera : public Component {
public:
    float _distanceMax = 10, _distanceMin = 1;
    float LengthZ = 0;  // kept in templates; nobody reads it
    bool allowHDR = false;
    bool _isTestUpdate = false;  // takes its last place anew each frame, for who tries out templates
    float _testSize = 1;         // that place
    Vec3 _testPostion, _testRotaion;
    float RotationY = 0;
    Ref<Camera> mCamera;

    // See-through behind the model; it sees the layers of `mask`.
    virtual void InitCamera(int mask);
    void EnableCamera(bool enable);
    void SetRendertexture(RenderTexture* texture);
    void SetCameraMask(int mask);  // adds layers

    // Before the point: aside, above, and away from it; `size` is half the view's height. Without a point it stays
    // where it stands.
    void SetCamera(float size, const Vec3& position, const Vec3& rotation, Transform* lookAt);
    void SetCamera(float size, float offsetX, float offsetY, float rotationY, Transform* lookAt) {
        SetCamera(size, {offsetX, offsetY, 0}, {0, rotationY, 0}, lookAt);
    }
    void SetCamera(float size, float rotationY);

    bool FollowMode() const { return _followMode; }
    void SetFollowMode(bool value) { _followMode = value; }
    // Where it stood last, and everything is seen.
    void PreView();
    // Finer shaders, and back.
    void Troggle();
    static float ClampAngle(float angle, float min, float max);

    void Awake() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(FollowCamera, (Component),
                         (_distanceMax, _distanceMin, LengthZ, allowHDR, _isTestUpdate, _testSize, _testPostion,
                          _testRotaion, mCamera, PreView, Troggle),
                         (), ())

private:
    Vec3 NodePosition() const;

    Ref<Transform> _followNode;
    bool _followMode = false;
    Vec3 _orgPosition;
    float _floatThreshold = 0.2f;  // squared metres that the point may drift before the camera moves
    bool high = false;
};

// Of a display stand, whose template knows how its camera looks.
class CSGUI3DDisplayStandFollowCamera : public FollowCamera {
public:
    void InitCamera(int mask) override {}
    BOOST_DESCRIBE_CLASS(CSGUI3DDisplayStandFollowCamera, (FollowCamera), (), (), ())
};

}  // namespace client
