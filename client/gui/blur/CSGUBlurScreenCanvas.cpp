#include "client/gui/blur/CSGUBlurScreenCanvas.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"

namespace client {

void CSGUBlurScreenCanvas::RenderBlurRTT() {
    if (m_Rendered) return;
    Camera* camera = BlurCamera(int(m_CameraMode), m_UICameraIndex);
    if (!camera) return LogInfo("{} has no camera to blur", name());  // the map may be loading
    m_Rendered = true;
    m_BlurTarget = &camera->sceneObject().AddComponent<GaussianBlurEffect>();
    m_BlurTarget->amount = 0;
    m_BlurTarget->downscaling = m_RenderTextureDownSize;
    m_BlurTarget->passes = m_Passes;
    if (controlTargetCamera) SetMapCamera(CameraStateType::BlurScreen, *this, true);
}

void CSGUBlurScreenCanvas::LateUpdate() {
    if (m_Rendered && m_BlurTarget && m_BlurTarget->amount <= 1)
        m_BlurTarget->amount += Time::delta() * m_AmountBlendDeltaSpeed;
}

void CSGUBlurScreenCanvas::DisableBlur() {
    if (!std::exchange(m_Rendered, false)) return;
    if (m_BlurTarget) DestroyImmediate(*m_BlurTarget);
    if (controlTargetCamera) SetMapCamera(CameraStateType::BlurScreen, *this, std::nullopt);
}

}  // namespace client
