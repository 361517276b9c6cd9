// Shows an effect from a bundle for a while: it fades in, stays, fades out and is removed.
//
//     controller.LoadEffect("effect/ui/banner.ab");
#pragma once

#include "client/assets/pools/PooledAsset.h"
#include "engine/ui/CanvasGroup.h"

namespace client {

class CSGUIEffectController : public Component {
public:
    static constexpr const char* poolname = "#UIEffect";

    float m_fadinSpeed = 0, m_fadoutSpeed = 0;  // change of alpha per frame; 0: at once
    float m_timeout = 0;                        // seconds until the effect fades out; 0: it stays
    bool m_timeoutDestroy = false;              // at the end, destroys the object instead of deactivating it
    bool m_autoStart = false;
    std::string m_preloadAssetBundleName;  // loaded at the start

    void LoadEffect(const std::string& assetBundleName) { LoadEffect(assetBundleName, "", true, true); }
    // Loads an effect and shows it; only the last request counts. An empty asset name means the bundle's main template.
    // The fade-in starts now if `startNow` is set, and again at each activation if `autoStart` is set.
    void LoadEffect(const std::string& assetBundleName, const std::string& assetName, bool startNow, bool autoStart);
    void Restart(bool flag);
    void UnloadEffect();
    void KillSelf();

    void Awake() override;
    void Start() override;
    void OnEnable() override { Restart(m_autoStart); }
    void OnDisable() override;
    void OnDestroy() override { UnloadEffect(); }
    void Update() override;

    BOOST_DESCRIBE_CLASS(CSGUIEffectController, (Component),
                         (m_fadinSpeed, m_fadoutSpeed, m_timeout, m_timeoutDestroy, m_autoStart,
                          m_preloadAssetBundleName, (void(const std::string&))LoadEffect, Restart, UnloadEffect,
                          KillSelf),
                         (), ())

private:
    enum class stage { none = 0, fadein = 1, playing = 2, fadeout = 3 };
    bool fades() const { return m_fadinSpeed > 0 || m_fadoutSpeed > 0; }
    stage FirstStage() const { return fades() ? stage::fadein : stage::playing; }
    void Initialize();
    void FadeOut();

    Ref<CanvasGroup> m_canvasGroup;
    stage m_stage = stage::none;
    float m_timePassed = 0;
    PooledAssetPtr m_PooledAsset;
    int m_loadHandle = 0;  // number of the last request
    bool m_hasInit = false;
};

}  // namespace client
