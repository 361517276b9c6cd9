#include "client/assets/pools/PrefabPool.h"

#include "client/assets/pools/SpawnPool.h"
#include "engine/content/Template.h"
#include "engine/core/Lists.h"
#include "engine/core/Log.h"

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
    // What was destroyed with the pool may still be drawn in this frame.
    ReleaseLater(m_AssetRef.assetRef());
    m_AssetRef.Unload();
}

// ---- out and in

Transform* PrefabPool::SpawnInstance(const Vec3& position, const Quat& rotation) {
    const Running running(running_);
    if (limitInstances && limitFIFO && !_spawned.empty() && int(_spawned.size()) >= limitAmount) {
        if (Transform* oldest = _spawned.front().get())
            DespawnInstance(*oldest);
        else
            _spawned.erase(_spawned.begin());
    }
    Transform* instance;
    if (_despawned.empty()) {
        instance = SpawnNew(position, rotation);
    } else {
        Ref<Transform> free = _despawned.back();
        _despawned.pop_back();
        if (!free) throw MissingObject("Make sure you didn't delete a despawned instance directly.");
        _spawned.push_back(free);
        instance = free.get();
        instance->SetPosition(position);
        instance->SetRotation(rotation);
        instance->sceneObject().SetActive(true);
    }
    OnAfterSpawn();
    return instance;
}

Transform* PrefabPool::SpawnNew(Vec3 position, Quat rotation) {
    if (limitInstances && totalCount() >= limitAmount) return nullptr;
    Transform& group = *spawnPool->group();
    if (position == Vec3::zero) position = group.position();
    if (rotation == Quat()) rotation = group.rotation();
    Transform& made = spawnPool->InstantiatePrefab(prefab->sceneObject(), position, rotation).transform();
    if (!spawnPool->dontReparent) SpawnPool::Reparent(made, &group);
    _spawned.push_back(&made);
    return &made;
}

void PrefabPool::DespawnInstance(Transform& instance) {
    const Running running(running_);
    Ref<Transform> back = &instance;
    RemoveFirst(_spawned, back);
    _despawned.push_back(back);
    Hide(instance.sceneObject());
    if (culling.cullDespawned && totalCount() > culling.cullAbove) cullingActive = true;
}

bool PrefabPool::Forget(const Ref<Transform>& instance) {
    return RemoveFirst(_spawned, instance) || RemoveFirst(_despawned, instance);
}

void PrefabPool::DestroyAll() {
    for (auto* list : {&_despawned, &_spawned})
        for (const Ref<Transform>& instance : std::exchange(*list, {}))
            if (instance) spawnPool->DestroyInstance(instance->sceneObject());
}

// ---- copies ahead of their use

void PrefabPool::Preload() {
    if (Transform* made = SpawnNew({}, {})) DespawnInstance(*made);
}

void PrefabPool::PreloadInstances() {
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
        while (totalCount() < preloadAmount) Preload();
    }
    OnAfterSpawn();
}

}  // namespace client
