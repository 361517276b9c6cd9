// Blurs what has been drawn so far: once, at intervals, or in every frame. One image copies the screen when it is drawn
// ("#pragma grab _UIBackgroundTexture" in its shader), another one shows the blurred copy.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/ui/display/OnlyWhileShown.h"
#include "engine/tween/Tween.h"
#include "engine/ui/UIImage.h"

namespace client {

class CSGUIGrabPassBlur : public Component, public OnlyWhileShown {
public:
    Ref<RawImage> m_GrabPassRawImage, m_RenderingRawImage;
    Strong<Material> m_GrabPassMaterial, m_GrabPassRenderMaterial;
    Strong<Material> m_BlurMaterial;  // its shader blurs in the direction given by its property "_Direction"
    bool m_RenderOnce = false;
    float m_UpdateRate = 0;  // seconds between two pictures; 0: every frame
    float m_FadeInTime = 1;
    float m_RenderTextureDownScale = 2, m_BlurRadius = 1;
    bool m_FourPassBlur = false;
    // uses the background camera (see CSGUIGrabPassBlurManager), unless the screen is copied in every frame
    bool m_WillCrossSceneOrUI = false;

    bool useBackgroundCamera() const { return m_UseBackgroundCamera; }
    void SetUseBackgroundCamera(bool use);

    void OnEnable() override;
    void Update() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(CSGUIGrabPassBlur, (Component),
                         (m_GrabPassRawImage, m_RenderingRawImage, m_GrabPassMaterial, m_GrabPassRenderMaterial,
                          m_BlurMaterial, m_RenderOnce, m_UpdateRate, m_FadeInTime, m_RenderTextureDownScale,
                          m_BlurRadius, m_FourPassBlur, m_WillCrossSceneOrUI),
                         (), ())

private:
    Sequence Capture();
    void ShowNewPicture(const Texture& background);
    void Blur(Texture& source);
    void BlurAlong(Texture& source, RenderTexture& target, const Vec2& step);

    SequenceHandle m_ShotScreenShotCoroutine;
    Strong<RenderTexture> m_BlurRT;
    Tween fade_;
    bool m_UseBackgroundCamera = false;
    uint32_t drawnFor_ = 0;  // Device::generation() when the picture was made
};

// A camera that draws the background while at least one component needs it.
class CSGUIGrabPassBlurManager : public SharedSingletonBehaviour<CSGUIGrabPassBlurManager> {
public:
    void UseBackgroundCamera();
    void UnuseBackgroundCamera();
    void Awake() override;
    BOOST_DESCRIBE_CLASS(CSGUIGrabPassBlurManager, (Component), (), (), ())

private:
    void Switch(bool on);
    int m_UseCount = 0;
};

}  // namespace client
