#include "client/gui/blur/CSGUIBlurScreenShotCanvas.h"

#include "client/assets/pools/RenderTexturePool.h"
#include "client/frame/GameFrame.h"
#include "client/gui/windows/CSGUIWindowBase.h"
#include "client/render/shadow/ShadowMgr.h"
#include "engine/render/Render.h"

namespace client {

// ---- the blurred copy

void CSGUIGaussianBlurScreenShot::Begin() {
    if (waiting_++ == 0) cullingMaskBefore_ = GetComponent<Camera>()->cullingMask;
    SetEnabled(true);
}

void CSGUIGaussianBlurScreenShot::End() {
    if (--waiting_ > 0) return;
    seen.End();
    beginsWith.End();
    SetEnabled(false);
}

void CSGUIGaussianBlurScreenShot::OnRenderImage(RenderTexture& source, RenderTexture& target) {
    const int divisor = std::max(1, downscaling), width = std::max(1, source.width() / divisor),
              height = std::max(1, source.height() / divisor);
    if (!m_RenderTexture || m_RenderTexture->width() != width || m_RenderTexture->height() != height)
        m_RenderTexture = RenderTexturePool::Get(width, height, 0, source.format());
    if (downscaling == 0) {
        Render::Blit(source, *m_RenderTexture);
    } else {
        const Strong<RenderTexture> across = RenderTexturePool::Get(width, height, 0, source.format());
        blurMaterial().SetVector("_Direction", {1 / float(width), 0, 0, 0});
        Render::Blit(source, *across, &blurMaterial());
        blurMaterial().SetVector("_Direction", {0, 1 / float(height), 0, 0});
        Render::Blit(*across, *m_RenderTexture, &blurMaterial());
    }
    Render::Blit(source, target);
}

// ---- the window

Camera* CSGUIBlurScreenShotCanvas::ChooseCamera() const {
    Camera* first = BlurCamera(int(m_CameraMode), m_UICameraIndex);
    if ((first && first->enabled()) || m_CameraModeSecond == CameraModeSecond::None) return first;
    return BlurCamera(int(m_CameraModeSecond), m_UICameraIndexSecond);
}

void CSGUIBlurScreenShotCanvas::RenderBlurRTT() {
    if (m_Rendered) return;
    Camera* camera = ChooseCamera();
    if (!camera) return LogInfo("{} has no camera to blur", name());  // the map may be loading
    m_Rendered = true;
    drawnFor_ = Device::generation();
    if (!m_RawImage) return;
    auto& picture = camera->sceneObject().GetOrAddComponent<CSGUIGaussianBlurScreenShot>();
    picture.downscaling = m_RenderTextureDownSize;
    picture.Begin();
    awaited_ = &picture;
    m_RawImage->SetEnabled(false);
    if (camera == GameFrame::mainMapCamera()) picture.beginsWith.Set(*camera, CameraClearFlags::Skybox);
    if (m_IsExcludeLayers) picture.seen.Set(*camera, picture.cullingMaskBefore() ^ m_ExcludeLayers);
    if (m_IsIncludeLayers) picture.seen.Set(*camera, camera->cullingMask | m_IncludeLayers);
    if (const auto* shadows = m_HideShadows ? SceneObject::FindComponent<ShadowMgr>() : nullptr)
        shadows->SetShadowReceiversActive(false, shadows_);
    StartSequence(TakePicture());
}

Sequence CSGUIBlurScreenShotCanvas::TakePicture() {
    do co_await EndOfFrame();
    while (!Render::draws && awaited_);  // waits until a frame has been drawn
    if (!awaited_ || !m_RawImage) co_return Restore();
    const CSGUIGaussianBlurScreenShot& effect = *awaited_;
    if (manuallyRenderCameraFrame) effect.GetComponent<Camera>()->Render();
    const Strong<RenderTexture> picture = effect.renderTexture();
    Restore();
    m_RawImage->SetTexture(picture.get());
    m_RawImage->SetEnabled(true);
    if (m_DisableMapCamera) DisableMapCamera();
}

void CSGUIBlurScreenShotCanvas::Restore() {
    const Ref<CSGUIGaussianBlurScreenShot> awaited = std::exchange(awaited_, {});
    if (!awaited.everSet()) return;
    shadows_.clear();
    if (awaited) awaited->End();  // null if the camera has been destroyed
}

void CSGUIBlurScreenShotCanvas::DisableMapCamera() {
    SetMapCamera(CameraStateType::BlurScreenShot, *this, false);
    m_IsMapCameraDisabled = true;
}
void CSGUIBlurScreenShotCanvas::EnableTargetCamera() {
    if (std::exchange(m_IsMapCameraDisabled, false)) SetMapCamera(CameraStateType::BlurScreenShot, *this, true);
}

void CSGUIBlurScreenShotCanvas::ReleaseMapCamera() {
    if (!m_IsMapCameraDisabled) return;
    EnableTargetCamera();
    SetMapCamera(CameraStateType::BlurScreenShot, *this, std::nullopt);
}

void CSGUIBlurScreenShotCanvas::Update() {
    // The map is seen through a window that fades out. The window can be shown again meanwhile.
    if (!CSGUIWindowBase::IsClosing(transform())) {
        if (std::exchange(isMapSeen_, false)) DisableMapCamera();
    } else if (m_IsMapCameraDisabled) {
        ReleaseMapCamera();
        isMapSeen_ = true;
    }
    // Takes a new picture if the graphics device was lost, as can happen while a phone game is in the background.
    if (!m_Rendered || drawnFor_ == Device::generation()) return;
    OnDisable();
    RenderBlurRTT();
}

void CSGUIBlurScreenShotCanvas::OnDisable() {
    Restore();  // releases the camera if the window closes before the picture is taken
    ReleaseMapCamera();
    m_Rendered = isMapSeen_ = false;
}

}  // namespace client
