// Blends from the picture of one camera to that of another with a burning edge, each time EVT_ReStartSampleBurnBlend
// (79) arrives.
#pragma once

#include "client/frame/MsgDispatcher.h"
#include "client/ui/display/OnlyWhileShown.h"
#include "engine/math/Curve.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/ui/UIImage.h"

namespace client {

class CSGUISampleBurnBlender : public Component, public OnlyWhileShown {
public:
    enum class CameraInitMode { DontCare = 0, InitFrontCameraAsMain = 1, InitBackCameraAsMain = 2 };

    CameraInitMode m_CameraMode = CameraInitMode::DontCare;
    Strong<engine::Material> Material;  // a material with the properties "_MainTex", "_BottomTex" and "_BurnAmount"
    Ref<Camera> FontCamera, BackCamera;
    PixelFormat RenderTextureFormat = PixelFormat::Rgba8;
    Ref<RawImage> OutputImage;
    float Duration = 1;
    AnimationCurve m_BlendCurve;

    void RestartEvent(const MsgDispatcher::Parms& message);
    void OnBurnStart();
    void OnBurnEnd();

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDisable() override {
        if (m_IsBurning) OnBurnEnd();  // otherwise both cameras would keep drawing into the textures
    }
    void OnDestroy() override;
    BOOST_DESCRIBE_CLASS(CSGUISampleBurnBlender, (Component),
                         (m_CameraMode, Material, FontCamera, BackCamera, RenderTextureFormat, OutputImage, Duration,
                          m_BlendCurve, OnBurnStart, OnBurnEnd),
                         (), ())

private:
    void LazyInit();
    void Look(RenderTexture* front, RenderTexture* back);  // sets the cameras' render targets; null: the screen
    void SetBurnAmount(float share) { m_MaterialInstance->SetFloat("_BurnAmount", m_BlendCurve.Evaluate(share)); }

    Strong<engine::Material> m_MaterialInstance;
    Strong<RenderTexture> m_FrontTexture, m_BackTexture;
    float m_BlendTimePassed = 0;
    bool m_IsBurning = false;
};
BOOST_DESCRIBE_ENUM(CSGUISampleBurnBlender::CameraInitMode, DontCare, InitFrontCameraAsMain, InitBackCameraAsMain)

}  // namespace client
