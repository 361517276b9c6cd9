#include "client/figures/stage/players/UIActorPlayerEffects.h"

#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/buffs/CreatureBuffs.h"

namespace client {

static IEffectManager& Effects() {
    return *EffectSystemLocator::effectManager;
}

void UIActorPlayerEffects::Awake() {
    UIActorPlayerModel::Awake();
    m_EffectRoot = &MakeNode("EffectRoot", *m_PlayerRoot);
}

// ---- buffs and effects that are applied when the body or a new part has loaded

void UIActorPlayerEffects::DressBody() {
    if (m_BuffID >= 0) AddBuff(m_BuffID);
    if (m_EffectInfos.empty()) return;
    const auto waiting = std::exchange(m_EffectInfos, {});
    RemoveAllEffect();
    for (const auto& [hangPoint, effect] : waiting) Play(hangPoint, effect, nullptr);
}
void UIActorPlayerEffects::DressPart() {
    if (HasLoadBodyFinish() && m_BuffID != -1) AddBuff(m_BuffID);
}

// ---- effects on attachment points

void UIActorPlayerEffects::PlayEffect(const std::string& hangPoint, int effectID, const Vec3& offset) {
    if (HasLoadBodyFinish())
        Play(hangPoint, {effectID, offset}, nullptr);
    else
        m_EffectInfos[hangPoint] = {effectID, offset};
}
int UIActorPlayerEffects::PlayEffectImmediate(const std::string& hangPoint, int effectID, const Vec3& offset) {
    return Play(hangPoint, {effectID, offset}, [self = Ref(this)](SceneObject& rendered) {
        if (const auto tell = self ? self->onEffectLoad : nullptr) tell(rendered);
    });
}
int UIActorPlayerEffects::Play(const std::string& hangPoint, const EffectOffset& effect,
                               std::function<void(SceneObject&)> loaded) {
    const int handle =
        m_Actor->PlayEffect(hangPoint, effect.mEffectID, effect.mOffset, std::move(loaded), m_RendererLayer);
    if (handle == -1) return -1;
    StopEffect(hangPoint);
    m_Effecthandles[hangPoint] = handle;
    return handle;
}

void UIActorPlayerEffects::StopEffect(const std::string& hangPoint) {
    m_EffectInfos.Remove(hangPoint);
    const int* handle = m_Effecthandles.Find(hangPoint);
    if (!handle) return;
    Effects().StopEffect(*handle);
    m_Effecthandles.Remove(hangPoint);
}
EffectObjectBase* UIActorPlayerEffects::GetEffect(const std::string& hangPoint) const {
    const int* handle = m_Effecthandles.Find(hangPoint);
    return handle ? Effects().FindEffect(*handle) : nullptr;
}
void UIActorPlayerEffects::RemoveAllEffect() {
    m_EffectInfos.Clear();
    for (const auto& [hangPoint, handle] : std::exchange(m_Effecthandles, {})) Effects().StopEffect(handle);
}

// ---- effects at the feet

void UIActorPlayerEffects::PlayRootEffect(const std::vector<int>& effectIDs) {
    RemoveRootEffect();
    for (int id : effectIDs) {
        EffectObject* effect = nullptr;
        if (!Effects().PlayEffect(effect, id, EffectSystemLocator::globalEffectLOD(), m_RendererLayer)) continue;
        effect->transform().SetParent(m_EffectRoot.get(), Placement::Local);
        m_RootEffectHandles.push_back(effect->Handle());
    }
}
void UIActorPlayerEffects::RemoveRootEffect() {
    for (int handle : std::exchange(m_RootEffectHandles, {})) Effects().StopEffect(handle);
}

// ---- the buff

void UIActorPlayerEffects::AddBuff(int buffID) {
    if (HasLoadBodyFinish()) RemoveBuff();
    m_BuffID = buffID;
    if (!HasLoadBodyFinish() || buffID < 0) return;
    auto buff = otherPlayerbufferStruct::Create();
    buff->buff_handle = --m_BuffHandle;
    buff->id = buffID;
    m_Creature->buffs().AddBuffer(buff);
}
void UIActorPlayerEffects::RemoveBuff() {
    m_BuffID = -1;
    if (m_BuffHandle < 0) m_Creature->buffs().RemoveBuffer(std::exchange(m_BuffHandle, 0), true);
}

}  // namespace client
