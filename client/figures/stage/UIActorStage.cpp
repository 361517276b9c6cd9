#include "client/figures/stage/UIActorStage.h"

#include "client/assets/pools/RendererUtils.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/ParticleSystemController.h"
#include "engine/core/Naming.h"

namespace client {

void UIActorStage::Awake() {
    m_RenderLayer = std::max(0, Layers::Number(rendererLayerName));
}
void UIActorStage::OnDestroy() {
    Unload();
    RemoveEffect();
}

void UIActorStage::LoadStage(const std::string& assetbundleName, int key) {
    effect_.Cancel();
    stage_.Load(assetbundleName, *stageRoot, m_RenderLayer,
                [this, key](SceneObject& placed) { Tell(LoadFlag::stage, key, &placed); });
}
void UIActorStage::LoadStageEffect(const std::string& assetbundleName, int key) {
    effect_.Remove();
    effect_.Load(assetbundleName, *stageEffectRoot, m_RenderLayer,
                 [this, key](SceneObject&) { Tell(LoadFlag::effect, key, nullptr); });
}
void UIActorStage::Unload() {
    stage_.Unload();
    effect_.Unload();
}
void UIActorStage::Tell(LoadFlag kind, int key, SceneObject* placed) const {
    if (const OnNodeReady listener = onNodeReady) listener(kind, key, placed);
}

int UIActorStage::PlayEffect(int effectID, const Vec3& offset) {
    EffectObject* effect = nullptr;
    if (!EffectSystemLocator::effectManager->PlayEffect(effect, effectID, EffectSystemLocator::globalEffectLOD(),
                                                        m_RenderLayer, LifeTimeType::Loop))
        return -1;
    if (effect->hasRenderObject()) RendererUtils::InitRendererLayer(effect->parSysCtrl()->sceneObject(), m_RenderLayer);
    effect->transform().SetParent(effectRoot.get(), Placement::Local);
    effect->transform().SetLocalPosition(offset);
    m_RootEffectHandles.push_back(effect->Handle());
    return effect->Handle();
}
void UIActorStage::RemoveEffect(int handle) {
    const auto last = std::find(m_RootEffectHandles.rbegin(), m_RootEffectHandles.rend(), handle);
    if (last == m_RootEffectHandles.rend()) return;
    m_RootEffectHandles.erase(std::next(last).base());
    EffectSystemLocator::effectManager->StopEffect(handle);
}
void UIActorStage::RemoveEffect() {
    for (int handle : std::exchange(m_RootEffectHandles, {})) EffectSystemLocator::effectManager->StopEffect(handle);
}

}  // namespace client
