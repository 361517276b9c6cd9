#include "client/effects/play/EffectObjectBase.h"

#include <memory_resource>

#include "client/effects/play/EffectSystemLocator.h"
#include "engine/animation/Animator.h"

namespace client {

const std::shared_ptr<EffectPtr>& EffectPtr::emptyptr() {
    static const auto nobody = std::make_shared<EffectPtr>();
    return nobody;
}
void EffectPtr::RequestSleep(bool detaching) {
    if (EffectObjectBase* effect = rawObject()) effect->RequestSleep(detaching);
}
Transform* EffectPtr::cachedTransform() const {
    EffectObjectBase* effect = rawObject();
    return effect ? &effect->transform() : nullptr;
}

void EffectObjectBase::Awake() {
    ResetMemberBeforeRespawn();
}

void EffectObjectBase::ResetMemberBeforeRespawn() {
    m_IsAwaken = true;
    m_IsDead = false;
    // Each use from the pool gets a new EffectPtr. Fights start many effects, so the memory of these pointers is
    // pooled.
    static auto& memory = *new std::pmr::unsynchronized_pool_resource;
    m_WeakPtr = std::allocate_shared<EffectPtr>(std::pmr::polymorphic_allocator<EffectPtr>(&memory), this);
}

void EffectObjectBase::ThrowOnlyEffects() const {
    throw NotImplemented(fmt::format("\"{}\" is no particle effect", name()));
}

void EffectObjectBase::SetSortOrder(const std::string& sortingLayerName, int order, int layer) {
    if (sortingLayerName.empty()) return;
    m_SortLayerName = sortingLayerName;
    m_SortOrder = order;
    m_ResetSort = true;
    renderLayer = layer;
}

void EffectObjectBase::SetAnimatorState(int animationID, bool trigger) {
    Animator* animator = sceneObject().GetComponentInChildren<Animator>();
    if (!animator) return;
    if (int state = EffectSystemLocator::animationStateHash) animator->SetInteger(state, animationID);
    if (int fire = EffectSystemLocator::animationStateTriggerHash; fire && trigger) animator->SetTrigger(fire);
}

void EffectObjectBase::CleanupAndReset() {
    if (std::exchange(m_IsDead, true)) return;
    EffectSystemLocator::effectManager->ClearEffectHandle(std::exchange(m_Handle, -1));
    if (m_WeakPtr) std::exchange(m_WeakPtr, nullptr)->Clean();
    m_AssetRef.Unload();
    onAssetLoadFinishAction = nullptr;
    addonData = nullptr;
    groupID.clear();
    userID.clear();
    m_ResetSort = false;
}

void EffectObjectBase::DestroyEffect() {
    CleanupAndReset();
    if (PooledAssetPtr asset = std::exchange(m_PooledAsset, nullptr)) asset->Despawn();
    Destroy(sceneObject());
}

}  // namespace client
