#include "client/hud/HUDPools.h"

namespace client {

void HUDPools::Register(SpawnPool& pool, Transform& prefab, const std::string& name) {
    if (pool.GetPrefabPool(prefab)) return;
    std::unique_ptr<PrefabPool> copies = SpawnPoolCreator::CreateNOOPPrefabPool(prefab);
    // Prefab pools need unique names, and another canvas may have registered a template of the same name.
    copies->prefabPoolName = pool.GetPrefabPool(name) ? fmt::format("{} {}", name, prefab.instanceId()) : name;
    pool.SetupPrefabPool(*copies);
    copies->culling.cullDespawned = true;
    copies->culling.cullSelfWhenEmpty = false;
    copies->staysWhenEmpty = true;
    pool.CreatePrefabPool(std::move(copies));
}

SceneObject* HUDPools::Spawn(SpawnPool& pool, Transform& prefab, Transform& parent) {
    Transform* made = pool.Spawn(prefab);
    if (!made) return nullptr;
    made->SetParent(&parent, Placement::Local);
    made->SetAsLastSibling();
    pool.pooledAssetCreator(pool, made->sceneObject());
    return &made->sceneObject();
}

}  // namespace client
