// The camera that draws a character preview for a window: it stands in front of a point of the model, turned as wanted,
// and follows that point.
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
    float LengthZ = 0;  // unused; kept so that templates load
    bool allowHDR = false;
    bool _isTestUpdate = false;  // applies the _test values in every frame, to try out templates
    float _testSize = 1;         // the parameters of the last SetCamera call
    Vec3 _testPostion, _testRotaion;
    float RotationY = 0;
    Ref<Camera> mCamera;

    // Creates the camera, with a transparent background; it draws the layers of `mask`.
    virtual void InitCamera(int mask);
    void EnableCamera(bool enable);
    void SetRendertexture(RenderTexture* texture);
    void SetCameraMask(int mask);  // adds layers to the mask

    // Places the camera relative to the point `lookAt`: x to the side, y up, z the distance. `size` is half the height
    // of the view. If `lookAt` is null, the camera doesn't follow anything.
    void SetCamera(float size, const Vec3& position, const Vec3& rotation, Transform* lookAt);
    void SetCamera(float size, float offsetX, float offsetY, float rotationY, Transform* lookAt) {
        SetCamera(size, {offsetX, offsetY, 0}, {0, rotationY, 0}, lookAt);
    }
    void SetCamera(float size, float rotationY);

    bool FollowMode() const { return _followMode; }
    bool hasTarget() const { return bool(_followNode); }
    void SetFollowMode(bool value) { _followMode = value; }
    // Repeats the last SetCamera call, with all layers visible.
    void PreView();
    // Toggles the high-quality shaders.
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
    float _floatThreshold = 0.2f;  // squared distance that the point may move before the camera follows
    bool high = false;
};

// The camera of a display stand; its settings come from the template.
class CSGUI3DDisplayStandFollowCamera : public FollowCamera {
public:
    void InitCamera(int mask) override {}
    BOOST_DESCRIBE_CLASS(CSGUI3DDisplayStandFollowCamera, (FollowCamera), (), (), ())
};

}  // namespace client
