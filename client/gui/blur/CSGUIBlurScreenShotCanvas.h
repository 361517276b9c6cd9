// One blurred picture of what lies behind a window; then the map's camera rests until the window closes.
#pragma once

#include "client/gui/blur/BlurCamera.h"
#include "engine/core/FieldClaim.h"
#include "engine/render/image/GaussianBlurEffect.h"
#include "engine/ui/UIImage.h"

namespace client {

// Keeps a blurred copy of what its camera draws while somebody waits for it; the camera's own picture stays sharp.
class CSGUIGaussianBlurScreenShot : public GaussianBlurEffect {
public:
    RenderTexture* renderTexture() const { return m_RenderTexture.get(); }

    // Several windows may want the picture of one frame. What they want of the camera ends when the last of them has
    // it.
    void Begin();
    void End();
    int cullingMaskBefore() const { return cullingMaskBefore_; }
    FieldClaim<&Camera::cullingMask> seen;
    FieldClaim<&Camera::clearFlags> beginsWith;

    void OnRenderImage(RenderTexture& source, RenderTexture& target) override;
    void OnDestroy() override { m_RenderTexture = nullptr; }
    BOOST_DESCRIBE_CLASS(CSGUIGaussianBlurScreenShot, (GaussianBlurEffect), (), (), ())

private:
    Strong<RenderTexture> m_RenderTexture;
    int waiting_ = 0, cullingMaskBefore_ = 0;
};

class CSGUIBlurScreenShotCanvas : public Component {
public:
    Ref<RawImage> m_RawImage;
    int m_RenderTextureDownSize = 2;
    CameraMode m_CameraMode = CameraMode::MapCamera;
    int m_UICameraIndex = 0;
    CameraModeSecond m_CameraModeSecond = CameraModeSecond::None;  // while the first one is off
    int m_UICameraIndexSecond = 2;
    bool m_DisableMapCamera = true;
    bool manuallyRenderCameraFrame = false;  // a picture of its own, beside the frame's
    bool m_HideShadows = false;
    bool m_IsIncludeLayers = false, m_IsExcludeLayers = false;  // for the picture
    int m_IncludeLayers = 0, m_ExcludeLayers = 0;               // the second turns layers over

    void RenderBlurRTT();
    void DisableMapCamera();
    void EnableTargetCamera();

    void OnEnable() override { RenderBlurRTT(); }
    void Update() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(CSGUIBlurScreenShotCanvas, (Component),
                         (m_RawImage, m_RenderTextureDownSize, m_CameraMode, m_UICameraIndex, m_CameraModeSecond,
                          m_UICameraIndexSecond, m_DisableMapCamera, manuallyRenderCameraFrame, m_HideShadows,
                          m_IsIncludeLayers, m_IsExcludeLayers, m_IncludeLayers, m_ExcludeLayers, RenderBlurRTT,
                          DisableMapCamera, EnableTargetCamera),
                         (), ())

private:
    Camera* ChooseCamera() const;
    Sequence TakePicture();
    void Restore();

    Ref<CSGUIGaussianBlurScreenShot> awaited_;
    std::vector<Claim<bool>> shadows_;  // not in the picture
    bool m_Rendered = false, m_IsMapCameraDisabled = false;
    uint32_t drawnFor_ = 0;  // the device's generation
};

}  // namespace client
