#include "client/assets/pools/TransformPool.h"

#include "client/common/TransformUtil.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/tween/TweensBelow.h"

namespace client {

static Transform& TransformOf(IPoolableBriskBehaviour& object) {
    return dynamic_cast<Component&>(object).transform();
}

void TransformPool::Awake() {
    if (!TRPoolTransform) TRPoolTransform = &transform();
    s_ActiveTransformPoolBase.push_back(this);
}

// ---- spawning

IPoolableBriskBehaviour* TransformPool::TakeFree(int key) {
    auto list = freeTransform.find(key);
    if (list == freeTransform.end()) return nullptr;
    list->second.useTimestamp = Time::exactTime();
    if (list->second.free.empty()) return nullptr;
    Ref<IPoolableBriskBehaviour> free = list->second.free.back();
    list->second.free.pop_back();
    if (!free) LogError("TransformPoolBase:GetPooledTransform {} pooledTransform is already deleted", key);
    return free.get();
}

void TransformPool::Respawn(IPoolableBriskBehaviour& object) {
    object.isInPool_ = false;
    Transform& place = TransformOf(object);
    place.sceneObject().SetActive(true);
    OnRespawnTransform(place);
    object.OnRespawn();
}

void TransformPool::OnRespawnTransform(Transform& transform) {
    TransformUtil::Reset(transform);
}

// ---- returning

void TransformPool::Despawn(IPoolableBriskBehaviour& object) {
    if (std::exchange(object.isInPool_, true)) return;  // OnDespawn itself may call this function
    ++object.returns_;
    try {
        object.OnDespawn();
    } catch (const std::exception& e) {
        LogException(e, name());
    }
    Put(object);
}

void TransformPool::Despawn(IPoolableBriskBehaviour& object, float delay) {
    if (object.isInPool_) return;
    TransformOf(object).SetParent(TRPoolTransform.get());
    StartSequence(DespawnLater(&object, ++object.returns_, delay));
}

Sequence TransformPool::DespawnLater(Ref<IPoolableBriskBehaviour> object, uint32_t request, float delay) {
    co_await Seconds(delay);
    if (object && object->returns_ == request) Despawn(*object);
}

void TransformPool::Free(IPoolableBriskBehaviour& object) {
    if (!std::exchange(object.isInPool_, true)) Put(object);
}

void TransformPool::Put(IPoolableBriskBehaviour& object) {
    Transform& place = TransformOf(object);
    place.SetParent(TRPoolTransform.get());
    DropClaims(place.sceneObject());
    place.sceneObject().SetActive(false);
    KillTweensBelow(place);
    freeTransform[object.poolID].free.push_back(&object);
}

// ---- destroying surplus objects

void TransformPool::Update() {
    const double now = Time::exactTime();
    for (auto& [key, list] : freeTransform) {
        if (int(list.free.size()) <= cullAbove && (list.cullAt == 0 || now >= list.cullAt))
            list.cullAt = 0;
        else if (list.cullAt == 0)
            list.cullAt = now + cullDelay;
        else if (now >= list.cullAt) {
            Cull(list);
            list.cullAt = now + cullDelay;
        }
    }
    if (keyCount() <= removePoolAbove) return;
    std::erase_if(freeTransform, [&](const auto& entry) {
        return entry.second.free.empty() && now - entry.second.useTimestamp > cullDelay;
    });
}

void TransformPool::Cull(PooledTransformList& list) {
    for (int i = 0; i<cullMaxPerPass&& int(list.free.size())> cullAbove; ++i) {
        if (list.free.back()) Destroy(TransformOf(*list.free.back()).sceneObject());
        list.free.pop_back();
    }
}

void TransformPool::ClearTransform() {
    for (auto& [key, list] : std::exchange(freeTransform, {}))
        for (const Ref<IPoolableBriskBehaviour>& free : list.free)
            if (free) Destroy(TransformOf(*free).sceneObject());
}

int TransformPool::TransformCount() const {
    size_t count = 0;
    for (auto& [key, list] : freeTransform) count += list.free.size();
    return int(count);
}

std::string TransformPool::GetDebugMessage() const {
    std::string message = fmt::format("\tTransformPool:{}\n", name());
    for (auto& [key, list] : freeTransform) message += fmt::format("\t\tkey:{}\n\t\tcount:{}\n", key, list.free.size());
    return message;
}

std::string TransformPool::GetAllDebugMessage() {
    std::string all;
    for (const TransformPool* pool : s_ActiveTransformPoolBase) all += pool->GetDebugMessage();
    return all;
}

}  // namespace client
