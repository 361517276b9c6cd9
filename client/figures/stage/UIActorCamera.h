// The camera of the character previews in UI windows, with its image effects.
//
//     camera.SetPostProcessingProfile("night");
//     camera.DOShakePosition(0.5f, 0.1f, 10, 90);
#pragma once

#include "client/Common.h"
#include "engine/core/FieldClaim.h"
#include "engine/render/Camera.h"
#include "engine/render/image/PostProcess.h"

namespace client {

class TweenProxy;

class UIActorCamera : public Component {
public:
    Ref<Camera> cam;
    // the camera's depth for rendering before the world, and for rendering on top of it
    int bottomSceneDepth = 0, topSceneDepth = 50;
    Ref<PostProcessLayer> postProcessComponent;
    std::vector<Strong<PostProcessProfile>> postProcessingProfile;  // selected by EnablePostProcessingProfile(index)
    Ref<PostProcessVolume> postProcessVolume;
    std::vector<Ref<ImageEffect>> postProcessing;  // further image effects, switched individually
    Ref<GrayscaleEffect> grayScaleComponent;
    std::vector<Strong<PostProcessProfile>> postProcessingProfilePAK;  // selected by name; loaded from a bundle

    void SetCameraFOV(float fov) { cam->fieldOfView = fov; }
    void SetOrthographicSize(float size) { cam->orthographicSize = size; }
    void SetProjection(bool isOrthographic) { cam->orthographic = isOrthographic; }
    void SetOffset(const Vec3& offset);
    void UseSceneCamera();
    void UseTopSceneCamera();

    void SetGray(bool isGray);
    void SetPostProcessingProfile(PostProcessProfile* profile);  // null disables post-processing
    void SetPostProcessingProfile(const std::string& key);       // an unknown name keeps the current profile
    void EnablePostProcessing(int index, bool flag);
    void EnablePostProcessingProfile(int index);

    // Plays effects in front of the camera and removes the previous ones.
    void PlayEffect(const std::vector<int>& effectIDs);
    void RemoveEffect();
    void DOShakePosition(float duration, float strength, int vibrato, float randomness);

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(UIActorCamera, (Component),
                         (cam, bottomSceneDepth, topSceneDepth, postProcessComponent, postProcessingProfile,
                          postProcessVolume, postProcessing, grayScaleComponent),
                         (), ())

private:
    void EndShake();

    std::vector<int> effectHandle;
    std::shared_ptr<TweenProxy> m_ShakeTweener;
    Vec3 restingPlace_;  // the camera's local position before shaking
    Claim<bool> closeLook_;
};

// Stops the preview camera from drawing while this is enabled. It is meant for templates that have an orthographic
// camera of their own.
class OrthoUIActorCamera : public Component {
public:
    void OnEnable() override;
    void OnDisable() override { blind_.End(); }
    BOOST_DESCRIBE_CLASS(OrthoUIActorCamera, (Component), (), (), ())

private:
    FieldClaim<&Camera::cullingMask> blind_;
};

}  // namespace client
