/*
 * Has one image grab the screen, reads the grabbed texture from a global shader property at the
 * end of the frame and blurs it into m_BlurRT, which a second image shows. Enabling starts this
 * sequence; disabling stops it, drops the picture and gives back the background camera. A null
 * m_BlurRT means that there is no picture yet, so the next capture creates it and starts the fade.
 * The manager at the end counts its users and keeps its camera on while there is at least one.
 */
#include "client/gui/blur/CSGUIGrabPassBlur.h"

#include "client/assets/pools/RenderTexturePool.h"
#include "client/render/quality/GlobalGraphicQualitySettings.h"
#include "engine/math/Numbers.h"
#include "engine/render/Render.h"
#include "engine/render/Shader.h"
#include "engine/ui/InterfaceTweens.h"

namespace client {

void CSGUIGrabPassBlur::OnEnable() {
    m_ShotScreenShotCoroutine.Stop();
    m_ShotScreenShotCoroutine = StartSequence(Capture());
}

// Takes a new picture if the graphics device was lost, as can happen while a phone game is in the background.
void CSGUIGrabPassBlur::Update() {
    // With m_RenderOnce the sequence has already returned, so only this check gets another picture
    // made. m_BlurRT is kept, and the new picture therefore replaces the old one without a second
    // fade.
    if (m_BlurRT && drawnFor_ != Device::generation()) OnEnable();
}

void CSGUIGrabPassBlur::OnDisable() {
    std::exchange(m_ShotScreenShotCoroutine, {}).Stop();
    fade_.Kill();
    if (m_GrabPassRawImage) m_GrabPassRawImage->SetEnabled(false);
    if (m_RenderingRawImage) {
        m_RenderingRawImage->SetEnabled(false);
        m_RenderingRawImage->SetTexture(nullptr);
    }
    SetUseBackgroundCamera(false);
    m_BlurRT = nullptr;
}

void CSGUIGrabPassBlur::SetUseBackgroundCamera(bool use) {
    CSGUIGrabPassBlurManager* manager = CSGUIGrabPassBlurManager::Instance();
    // Repeated calls with the same value stop here, so that this component counts at most once in
    // the manager. Without a manager the flag stays as it is.
    if (!manager || std::exchange(m_UseBackgroundCamera, use) == use) return;
    use ? manager->UseBackgroundCamera() : manager->UnuseBackgroundCamera();
}

Sequence CSGUIGrabPassBlur::Capture() {
    if (!m_GrabPassRawImage || !m_RenderingRawImage || !m_BlurMaterial) co_return;
    m_GrabPassRawImage->SetMaterial(m_GrabPassMaterial.get());
    // an image without a texture isn't drawn, and so wouldn't grab the screen
    if (!m_GrabPassRawImage->texture()) m_GrabPassRawImage->SetTexture(&Texture::white());
    m_RenderingRawImage->SetMaterial(m_GrabPassRenderMaterial.get());
    SetUseBackgroundCamera((m_RenderOnce || m_UpdateRate > 0) && m_WillCrossSceneOrUI);
    while (m_GrabPassRawImage && m_RenderingRawImage) {
        m_GrabPassRawImage->SetEnabled(true);
        // Held for comparison: if the property still has this texture at the end of the frame, the
        // image wasn't drawn and nothing new was grabbed.
        Strong<Texture> last = Shader::globals().GetTexture("_UIBackgroundTexture");
        co_await EndOfFrame();
        // Either image may have been destroyed during the wait.
        if (!m_GrabPassRawImage || !m_RenderingRawImage) co_return;
        const Strong<Texture> background = Shader::globals().GetTexture("_UIBackgroundTexture");
        if (!background || background == std::exchange(last, nullptr)) {  // not drawn, as in a minimized window
            co_await NextFrame();
            continue;
        }
        if (!m_BlurRT) ShowNewPicture(*background);
        Blur(*background);
        // Between two pictures nothing needs to be grabbed. The start of the loop enables the
        // image again.
        if (m_RenderOnce || m_UpdateRate > 0) m_GrabPassRawImage->SetEnabled(false);
        if (m_RenderOnce) co_return;
        if (m_UpdateRate > 0)
            co_await Seconds(m_UpdateRate);
        else
            co_await NextFrame();
    }
}

void CSGUIGrabPassBlur::ShowNewPicture(const Texture& background) {
    const float scale = std::max(m_RenderTextureDownScale, 1.0f);
    m_BlurRT = RenderTexturePool::Get(std::max(1, ToInt(float(background.width()) / scale)),
                                      std::max(1, ToInt(float(background.height()) / scale)), 0, PixelFormat::Rgba8);
    m_RenderingRawImage->SetTexture(m_BlurRT.get());
    m_RenderingRawImage->SetEnabled(true);
    m_RenderingRawImage->SetColor(m_RenderingRawImage->color().withAlpha(0));
    fade_.Kill();
    fade_ = InterfaceTweens::Fade(*m_RenderingRawImage, 1, m_FadeInTime).SetEase(Ease::Linear);
}

void CSGUIGrabPassBlur::BlurAlong(Texture& source, RenderTexture& target, const Vec2& step) {
    m_BlurMaterial->SetVector("_Direction", {step.x, step.y, 0, 0});
    Render::Blit(source, target, m_BlurMaterial.get(), 0);
}

void CSGUIGrabPassBlur::Blur(Texture& source) {
    drawnFor_ = Device::generation();
    const float scale = std::max(m_RenderTextureDownScale, 1.0f);
    int width = std::max(1, ToInt(float(source.width()) / scale)),
        height = std::max(1, ToInt(float(source.height()) / scale));
    GlobalGraphicQualitySettings::blur.GaculateRenderTextureSize(width, height);
    const auto temporary = [](int w, int h) { return RenderTexturePool::Get(w, h, 0, PixelFormat::Rgba8); };
    const Strong<RenderTexture> first = temporary(width, height);
    // The step is m_BlurRadius texels in texture coordinates: with radius 1 and a width of 960 it
    // is 1/960. One horizontal and one vertical pass together blur in both directions.
    BlurAlong(source, *first, {m_BlurRadius / float(width), 0});
    if (!m_FourPassBlur) return BlurAlong(*first, *m_BlurRT, {0, m_BlurRadius / float(height)});
    const int halfWidth = std::max(1, ToInt(float(width) / scale)),
              halfHeight = std::max(1, ToInt(float(height) / scale));
    // The second pair of passes works on a picture reduced by the same scale again, so an equal
    // radius reaches further: from 1920 with scale 2 come 960 and then 480, where a step of 1/480
    // spans two texels of `first`.
    const Strong<RenderTexture> second = temporary(halfWidth, halfHeight), third = temporary(halfWidth, halfHeight);
    BlurAlong(*first, *second, {0, m_BlurRadius / float(height)});
    BlurAlong(*second, *third, {m_BlurRadius / float(halfWidth), 0});
    BlurAlong(*third, *m_BlurRT, {0, m_BlurRadius / float(halfHeight)});
}

// ---- background camera

void CSGUIGrabPassBlurManager::Awake() {
    SharedSingletonBehaviour::Awake();
    Switch(false);
}
void CSGUIGrabPassBlurManager::Switch(bool on) {
    if (Camera* camera = GetComponent<Camera>()) camera->SetEnabled(on);
}
void CSGUIGrabPassBlurManager::UseBackgroundCamera() {
    if (m_UseCount++ == 0) Switch(true);
}
void CSGUIGrabPassBlurManager::UnuseBackgroundCamera() {
    // A surplus call must not make the count negative: from -1, the next UseBackgroundCamera would
    // reach 0 without switching the camera on.
    if (m_UseCount > 0 && --m_UseCount == 0) Switch(false);
}

}  // namespace client
