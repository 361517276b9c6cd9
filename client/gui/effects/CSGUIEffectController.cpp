#include "client/gui/effects/CSGUIEffectController.h"

#include "client/assets/loaders/AssetPoolLoader.h"
#include "engine/core/Time.h"

namespace client {

void CSGUIEffectController::Initialize() {
    if (std::exchange(m_hasInit, true) || !fades()) return;
    m_canvasGroup = GetComponent<CanvasGroup>();
    if (m_canvasGroup) return;
    m_canvasGroup = &sceneObject().AddComponent<CanvasGroup>();
    m_canvasGroup->blocksRaycasts = false;
    m_canvasGroup->SetInteractable(false);
}

void CSGUIEffectController::Awake() {
    Initialize();
    if (m_autoStart) m_stage = FirstStage();
}
void CSGUIEffectController::Start() {
    if (!m_preloadAssetBundleName.empty()) LoadEffect(m_preloadAssetBundleName, "", true, m_autoStart);
}

void CSGUIEffectController::Restart(bool flag) {
    Initialize();
    if (m_canvasGroup) m_canvasGroup->SetAlpha(m_fadinSpeed > 0 ? 0 : 1);
    m_stage = flag ? FirstStage() : stage::none;
    m_timePassed = 0;
}

// ---- loading

void CSGUIEffectController::LoadEffect(const std::string& assetBundleName, const std::string& assetName, bool startNow,
                                       bool autoStart) {
    Restart(startNow);
    m_autoStart = autoStart;
    AssetPoolLoader::SpawnGameObject(
        poolname, assetBundleName, assetName,
        [self = Ref<CSGUIEffectController>(this), wish = ++m_loadHandle](const PooledAssetPtr& asset) {
            if (!asset) return;
            if (!self || wish != self->m_loadHandle) return asset->Despawn();
            if (const PooledAssetPtr before = std::exchange(self->m_PooledAsset, asset)) before->Despawn();
            asset->transform().SetParent(&self->transform(), Placement::Local);
        },
        {eABLoadPriority::eBelowNormal, true});
}

void CSGUIEffectController::UnloadEffect() {
    ++m_loadHandle;  // drops a request that is still loading
    if (const PooledAssetPtr shown = std::exchange(m_PooledAsset, nullptr)) shown->Despawn();
}
void CSGUIEffectController::KillSelf() {
    UnloadEffect();
    Destroy(sceneObject());
}
void CSGUIEffectController::OnDisable() {
    m_timePassed = 0;
    ++m_loadHandle;
}

// ---- fading in and out

void CSGUIEffectController::Update() {
    if (m_stage == stage::none) return;
    if (m_timeout > 0 && (m_timePassed += Time::delta()) > m_timeout) m_stage = stage::fadeout;
    if (m_stage == stage::fadeout) return FadeOut();
    if (m_stage != stage::fadein || m_fadinSpeed <= 0 || !m_canvasGroup) return;
    m_canvasGroup->SetAlpha(std::min(m_canvasGroup->alpha() + m_fadinSpeed, 1.0f));
    if (m_canvasGroup->alpha() >= 1) m_stage = stage::playing;
}

void CSGUIEffectController::FadeOut() {
    if (m_fadoutSpeed > 0 && m_canvasGroup) {
        m_canvasGroup->SetAlpha(std::max(m_canvasGroup->alpha() - m_fadoutSpeed, 0.0f));
        if (m_canvasGroup->alpha() > 0) return;
    }
    m_timeoutDestroy ? KillSelf() : sceneObject().SetActive(false);
}

}  // namespace client
