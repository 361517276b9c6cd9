// Shows one blurred picture of what lies behind a window. The map's camera is then off until the window begins to close.
#pragma once

#include "client/gui/blur/BlurCamera.h"
#include "client/ui/display/OnlyWhileShown.h"
#include "engine/core/FieldClaim.h"
#include "engine/render/image/GaussianBlurEffect.h"
#include "engine/ui/UIImage.h"

namespace client {

// Keeps a blurred copy of its camera's picture while a window waits for it. The camera's own picture stays sharp.
class CSGUIGaussianBlurScreenShot : public GaussianBlurEffect {
public:
    RenderTexture* renderTexture() const { return m_RenderTexture.get(); }

    // Begin requests the picture of the next frame for one window; End tells that the window has got it. Several
    // windows may wait for the same frame. The claims on the camera are released when the last of them has called End.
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

class CSGUIBlurScreenShotCanvas : public Component, public OnlyWhileShown {
public:
    Ref<RawImage> m_RawImage;
    int m_RenderTextureDownSize = 2;
    CameraMode m_CameraMode = CameraMode::MapCamera;
    int m_UICameraIndex = 0;
    // The camera to use if the one chosen by m_CameraMode is off or missing.
    CameraModeSecond m_CameraModeSecond = CameraModeSecond::None;
    int m_UICameraIndexSecond = 2;
    bool m_DisableMapCamera = true;
    bool manuallyRenderCameraFrame = false;  // renders the camera once more instead of using the frame's picture
    bool m_HideShadows = false;
    // whether the masks below change the camera's culling mask for the picture
    bool m_IsIncludeLayers = false, m_IsExcludeLayers = false;
    // layers to add to the culling mask, and layers to invert in it
    int m_IncludeLayers = 0, m_ExcludeLayers = 0;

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
    void ReleaseMapCamera();

    Ref<CSGUIGaussianBlurScreenShot> awaited_;
    std::vector<Claim<bool>> shadows_;  // hide the shadows in the picture
    bool m_Rendered = false, m_IsMapCameraDisabled = false;
    bool isMapSeen_ = false;  // whether the map's camera is only on because the window is closing
    uint32_t drawnFor_ = 0;   // Device::generation() when the picture was made
};

}  // namespace client
