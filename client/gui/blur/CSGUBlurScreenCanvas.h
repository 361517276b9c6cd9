// Blurs what a camera sees for as long as the window is there, softly at first.
#pragma once

#include "client/gui/blur/BlurCamera.h"
#include "engine/render/image/GaussianBlurEffect.h"

namespace client {

class CSGUBlurScreenCanvas : public Component {
public:
    int m_RenderTextureDownSize = 2;
    CameraMode m_CameraMode = CameraMode::MapCamera;
    int m_UICameraIndex = 0;
    float m_AmountBlendDeltaSpeed = 2;  // of the whole blur, in a second
    int m_Passes = 1;
    bool controlTargetCamera = true;  // the map is told that it is behind a window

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
    Ref<GaussianBlurEffect> m_BlurTarget;  // its own: two windows may blur one camera
    bool m_Rendered = false;
};

}  // namespace client
