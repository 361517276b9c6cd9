#include "client/assets/pools/PrefabPool.h"

#include "client/assets/pools/PooledAsset.h"
#include "client/assets/pools/SpawnPool.h"
#include "client/assets/pools/TransformPool.h"
#include "client/common/ComponentsBelow.h"
#include "engine/content/Template.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/effects/TrailRenderer.h"
#include "engine/tween/TweensBelow.h"

namespace client {
namespace {

struct Running {
    explicit Running(int& count) : count(count) { ++count; }
    ~Running() { --count; }
    int& count;
};

}  // namespace

PrefabPool::PrefabPool(Transform& prefab) : prefab(&prefab), m_Template(Template::Of(prefab.sceneObject())) {}

PrefabPool::~PrefabPool() {
    // Objects that were destroyed with the pool may still be drawn in this frame, so the bundle is released later.
    ReleaseLater(m_AssetRef.assetRef());
    m_AssetRef.Unload();
}

// ---- spawning and returning

Transform* PrefabPool::SpawnInstance(const Vec3& position, const Quat& rotation) {
    const Running running(running_);
    if (limitInstances && limitFIFO && !_spawned.empty() && int(_spawned.size()) >= limitAmount) {
        if (Transform* oldest = _spawned.front().get())
            DespawnInstance(*oldest);
        else
            _spawned.erase(_spawned.begin());
    }
    Transform* instance = TakeFree();
    if (instance) {
        _spawned.push_back(instance);
        instance->SetPosition(position);
        instance->SetRotation(rotation);
        instance->sceneObject().SetActive(true);
    } else {
        instance = SpawnNew(position, rotation);
    }
    OnAfterSpawn();
    return instance;
}

Transform* PrefabPool::TakeFree() {
    while (!_despawned.empty()) {
        const Ref<Transform> free = _despawned.back();
        _despawned.pop_back();
        if (WasWrapped(free)) continue;
        if (!free) throw MissingObject("Make sure you didn't delete a despawned instance directly.");
        SendStrangersAway(*free);
        const auto known = copies_.find(free);
        if (known == copies_.end() || known->second.parts.PutInPlace()) return free.get();
        copies_.erase(known);
        spawnPool->DestroyInstance(free->sceneObject());
    }
    return nullptr;
}

Transform* PrefabPool::SpawnNew(Vec3 position, Quat rotation) {
    if (limitInstances && totalCount() >= limitAmount) return nullptr;
    Transform& group = *spawnPool->group();
    if (position == Vec3::zero) position = group.position();
    if (rotation == Quat()) rotation = group.rotation();
    Transform& made = spawnPool->InstantiatePrefab(prefab->sceneObject(), position, rotation).transform();
    if (!spawnPool->dontReparent) SpawnPool::Reparent(made, &group);
    if (makesNew()) copies_.emplace(&made, Copy{Renewal(made.sceneObject(), prefab->sceneObject())});
    _spawned.push_back(&made);
    return &made;
}

void PrefabPool::DespawnInstance(Transform& instance) {
    const Running running(running_);
    Ref<Transform> back = &instance;
    RemoveFirst(_spawned, back);
    if (makesNew() && !MakeNew(instance.sceneObject())) return;
    _despawned.push_back(back);
    StartCullAbove();
}

bool PrefabPool::Forget(const Ref<Transform>& instance) {
    copies_.erase(instance);
    return RemoveFirst(_spawned, instance) || RemoveFirst(_despawned, instance);
}

void PrefabPool::DestroyAll() {
    copies_.clear();
    for (auto* list : {&_despawned, &_spawned})
        for (const Ref<Transform>& instance : std::exchange(*list, {}))
            if (instance) spawnPool->DestroyInstance(instance->sceneObject());
}

// ---- preparing a returned copy for its next use

// Resets a component that is expensive to create, so that it can be kept, and returns true. Returns false for all other
// components.
static bool BeginsAnew(Component& component, const Component& original) {
    const std::type_info& kind = typeid(component);
    if (kind != typeid(ParticleSystem) && kind != typeid(MeshRenderer) && kind != typeid(SkinnedMeshRenderer) &&
        kind != typeid(TrailRenderer))
        return false;
    auto& renderer = static_cast<Renderer&>(component);
    renderer.SetPropertyBlock(nullptr);
    const Material* first = static_cast<const Renderer&>(original).sharedMaterial();
    const bool hasOwn = !first || renderer.sharedMaterial() != first;
    // Removes the copy's private materials; otherwise they would be mistaken for the template's.
    if (hasOwn) renderer.SetSharedMaterials({});
    return true;
}

// Detaches the PooledAsset from the components that hold it, since it must outlive them.
static PooledAssetPtr TakeWrapper(const SceneObject& instance) {
    const auto* carrier = instance.GetComponent<IPooledAssetOwner>();
    const PooledAssetPtr wrapper = carrier ? carrier->pooledAsset : nullptr;
    const auto take = [&](IPooledAssetOwner& each) {
        if (each.pooledAsset == wrapper) each.pooledAsset = nullptr;
    };
    if (wrapper) ForEachBelow<IPooledAssetOwner>(instance, take, true);
    return wrapper;
}

// Prepares a returned copy for its next use. Returns false if it can't be reused; it is destroyed then.
bool PrefabPool::MakeNew(SceneObject& instance) {
    const Ref<SceneObject> self = &instance;
    auto known = copies_.extract(&instance.transform());
    known.mapped().parts.SwitchOff();
    if (!self) return false;  // a callback has destroyed the copy
    KillTweensBelow(instance.transform());
    const PooledAssetPtr wrapper = TakeWrapper(instance);
    known.mapped().isWrapped = wrapper != nullptr;
    if (!known.mapped().parts.Renew(BeginsAnew)) {
        if (wrapper) wrapper->OnDestroy();
        if (self) spawnPool->DestroyInstance(instance);
        return false;
    }
    copies_.insert(std::move(known));
    if (wrapper) {
        auto* owner = instance.GetComponent<IPooledAssetOwner>();
        (owner ? *owner : instance.AddComponent<PooledAssetOwnerBriskBehaviour>()).pooledAsset = wrapper;
    }
    return true;
}

// Removes objects that were attached to the copy during its last use, so that its next user doesn't get them.
void PrefabPool::SendStrangersAway(Transform& instance) const {
    const auto known = copies_.find(&instance);
    if (known == copies_.end()) return;
    for (const Ref<SceneObject>& stranger : known->second.parts.Strangers()) {
        if (!stranger) continue;
        auto* owner = stranger->GetComponent<IPooledAssetOwner>();
        if (const PooledAssetPtr wrapper = owner ? owner->pooledAsset : nullptr; wrapper && wrapper->isSpawned())
            wrapper->Despawn();
        else if (auto* pooled = stranger->GetComponent<IPoolableBriskBehaviour>())
            pooled->DespawnSelf();
        else
            DestroyImmediate(*stranger);
    }
}

// ---- preloading

void PrefabPool::Preload() {
    const Running running(running_);
    if (Transform* made = SpawnNew({}, {})) DespawnInstance(*made);
}

void PrefabPool::PreloadInstances() {
    const Running running(running_);
    auto warn = [this](std::string_view text) {
        LogWarning("SpawnPool {} ({}): {}", spawnPool->poolName, prefab->name(), text);
    };
    if (limitInstances && preloadAmount > limitAmount) {
        warn(
            "You turned ON 'Limit Instances' and entered a 'Limit Amount' greater than the 'Preload Amount'! Setting "
            "preload amount to limit amount.");
        preloadAmount = limitAmount;
    }
    if (!culling.cullSelfWhenEmpty && culling.cullDespawned && preloadAmount > culling.cullAbove)
        warn(
            "You turned ON Culling and entered a 'Cull Above' threshold greater than the 'Preload Amount'! This will "
            "cause the culling feature to trigger immediatly, which is wrong conceptually. Only use culling for "
            "extreme situations. See the docs.");
    if (preloadTime) {
        if (preloadFrames > preloadAmount) {
            warn(
                "Preloading over-time is on but the frame duration is greater than the number of instances to "
                "preload. The minimum spawned per frame is 1, so the maximum time is the same as the number of "
                "instances. Changing the preloadFrames value...");
            preloadFrames = preloadAmount;
        }
        spawnPool->StartSequence(spawnPool->PreloadOverTime(prefabPoolName));
    } else {
        // Counted, since a copy that can't be reused doesn't stay in the pool.
        for (int missing = preloadAmount - totalCount(); missing > 0; --missing) Preload();
    }
    OnAfterSpawn();
}

}  // namespace client
