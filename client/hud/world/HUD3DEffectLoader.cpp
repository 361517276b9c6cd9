#include "client/hud/world/HUD3DEffectLoader.h"

#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/IEffectManager.h"
#include "client/hud/world/HUD3DComponent.h"
#include "engine/core/Instantiate.h"
#include "engine/text/Text.h"

namespace client {

// Plays the template's effect for the first time. Not done in OnEnable, when the template's other parts may not exist
// yet.
void HUD3DEffectLoader::Start() {
    hasStarted_ = true;
    PlayPreloaded();
}
void HUD3DEffectLoader::OnEnable() {
    if (hasStarted_) PlayPreloaded();  // the display is being reused from the pool
}
void HUD3DEffectLoader::PlayPreloaded() {
    const bool showsOther =
        m_LoadedEffectID != 0 || (m_HUD3DComponent2DTitle && m_HUD3DComponent2DTitle->sceneObject().activeSelf());
    if (preLoadEffectID != 0 && !showsOther)
        PlayEffect(preLoadEffectID, AssetBundleNameLOD::MaxIfNone(preLoadEffectLOD), preLoadEffectLayer);
}

void HUD3DEffectLoader::TakeOver(const Place& place) {
    if (!own_) own_ = {m_SortOrder, m_Offest, m_Size};
    std::tie(m_SortOrder, m_Offest, m_Size) = place;
    if (auto* sign = sceneObject().GetComponentInParent<HUD3DComponent>(true)) sign->SetLayoutDirty();
}

// Plays an effect and returns its handle. If the same effect is still playing, it isn't restarted.
int HUD3DEffectLoader::PlayEffect(int effectID, int effectLOD, int effectLayer) {
    IEffectManager& effects = *EffectSystemLocator::effectManager;
    if (effectID == m_LoadedEffectID && m_EffectHandle > 0 && effects.FindEffect(m_EffectHandle)) return m_EffectHandle;
    StopEffect();
    const std::string title = m_2DTitlePrefix + std::to_string(effectID);
    if (m_HUD3DComponent2DTitleSupport && HUD3DComponent2DTitle::Has(title)) {
        Spawn2DTitle(title);
        return Title2DHandle;
    }
    EffectObject* effect = nullptr;
    if (!effects.PlayEffect(effect, effectID, effectLOD, effectLayer, LifeTimeType::Custom) || !effect)
        return PlayEffectErrorHandle;
    m_LoadedEffectID = effectID;
    m_EffectHandle = effect->Handle();
    effect->transform().SetParent(&transform(), Placement::Local);
    TakeOver({m_SortOrder, {0, offset, 0}, m_Size});
    ShowEffect();
    if (auto* info = effect->GetComponent<HUD3DElementRuntimeInfo>()) TakeOver(PlaceOf(*info));
    effect->onAssetLoadFinishAction = [self = Ref(this), handle = m_EffectHandle](SceneObject& rendered) {
        if (!self || self->m_EffectHandle != handle) return;  // another effect has replaced it
        if (auto* info = rendered.GetComponent<HUD3DElementRuntimeInfo>()) self->TakeOver(PlaceOf(*info));
    };
    return m_EffectHandle;
}

int HUD3DEffectLoader::PlayEffect(const std::string& effectID, int effectLOD, int effectLayer) {
    if (HUD3DComponent2DTitle::Has(effectID)) {
        StopEffect();
        Spawn2DTitle(effectID);
        return Title2DHandle;
    }
    const std::optional<int> number = ParseNumber<int>(effectID);
    return number ? PlayEffect(*number, effectLOD, effectLayer) : PlayEffectErrorHandle;
}

void HUD3DEffectLoader::Spawn2DTitle(const std::string& titleName) {
    if (!m_HUD3DComponent2DTitle) {
        if (!m_HUD3DComponent2DTitlePrefab) return;
        SceneObject& made = Instantiate(m_HUD3DComponent2DTitlePrefab->sceneObject(), {.parent = &transform()});
        m_HUD3DComponent2DTitle = made.GetComponent<HUD3DComponent2DTitle>();
    }
    m_HUD3DComponent2DTitle->SetVisible(true);
    m_HUD3DComponent2DTitle->SetTitle(titleName);
    m_HUD3DComponent2DTitle->SetDisanceAplha(alpha_);
    TakeOver(PlaceOf(*m_HUD3DComponent2DTitle));
}

void HUD3DEffectLoader::StopEffect() {
    if (m_HUD3DComponent2DTitle) m_HUD3DComponent2DTitle->SetVisible(false);
    if (m_EffectHandle > 0) EffectSystemLocator::effectManager->StopEffect(m_EffectHandle);
    m_EffectHandle = m_LoadedEffectID = 0;
    if (own_) TakeOver(*own_);
}

void HUD3DEffectLoader::SetDisanceAplha(float distanceAlpha) {
    alpha_ = distanceAlpha;
    if (m_HUD3DComponent2DTitle) m_HUD3DComponent2DTitle->SetDisanceAplha(distanceAlpha);
    ShowEffect();
}
void HUD3DEffectLoader::ShowEffect() {
    EffectObjectBase* effect =
        m_EffectHandle > 0 ? EffectSystemLocator::effectManager->FindEffect(m_EffectHandle) : nullptr;
    const bool isNear = alpha_ > 0.5f;
    if (effect && effect->sceneObject().activeSelf() != isNear) effect->SetVisible(isNear);
}

}  // namespace client
