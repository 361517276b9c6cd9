// Blurs the picture of a camera while the window is open. The blur fades in.
#pragma once

#include "client/gui/blur/BlurCamera.h"
#include "client/ui/display/OnlyWhileShown.h"
#include "engine/render/image/GaussianBlurEffect.h"

namespace client {

class CSGUBlurScreenCanvas : public Component, public OnlyWhileShown {
public:
    int m_RenderTextureDownSize = 2;
    CameraMode m_CameraMode = CameraMode::MapCamera;
    int m_UICameraIndex = 0;
    float m_AmountBlendDeltaSpeed = 2;  // speed at which the blur fades in: share of the full blur per second
    int m_Passes = 1;
    bool controlTargetCamera = true;  // keeps the map's camera on while the blur is shown

    void RenderBlurRTT();
    void DisableBlur();

    void OnEnable() override { RenderBlurRTT(); }
    void OnDisable() override { DisableBlur(); }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(CSGUBlurScreenCanvas, (Component),
                         (m_RenderTextureDownSize, m_CameraMode, m_UICameraIndex, m_AmountBlendDeltaSpeed, m_Passes,
                          controlTargetCamera, RenderBlurRTT, DisableBlur),
                         (), ())

private:
    Ref<GaussianBlurEffect> m_BlurTarget;  // created for this window alone, since two windows may blur the same camera
    bool m_Rendered = false;
};

}  // namespace client
