/*
 * Builds the game's pools from a fixed table and then adds the objects that hold container pools
 * and release memory. A row of the table names a spawn pool and says how its instances are
 * switched off and wrapped; CreateGamePools turns it into a pool and hangs one child object below
 * it for each culling option. A new spawn pool therefore needs only a new row.
 */
#include "client/app/GamePools.h"

#include "client/assets/bundles/ReleaseAssetController.h"
#include "client/assets/pools/ContainerObjectPoolManager.h"
#include "client/assets/pools/PoolManager.h"
#include "client/entity/looks/AssetCacheModule.h"
#include "client/entity/world/EntityPool.h"
#include "client/gui/effects/CSGUIEffectController.h"

namespace client {
namespace {

// The defaults describe a pool of plain game objects without options, so a row can consist of the
// name alone.
struct Form {
    const char* name;
    PrefabPoolType prefabPoolType = PrefabPoolType::SetActive;
    PooledAssetType pooledAssetType = PooledAssetType::GameObject;
    std::vector<const char*> options = {};  // names of culling settings that individual templates can use
};

using Pools = PreDefinedSpawnPools;
using Options = PredefinedPrefabPoolRuntimeConfig;
using Copies = PrefabPoolType;
using Wrapper = PooledAssetType;

// The table is built at the first call and lives until the program ends. It stores the pointers to
// the names, not copies, so the names must live as long.
const std::vector<Form>& Forms() {
    static const std::vector<Form> forms{
        {Pools::ClientDropObject},
        {Pools::ShadowNode},
        // the pool doesn't deactivate unused displays, since they hide themselves
        {Pools::HUDText, Copies::NoneOperation},
        {Pools::HUDHeadOver, Copies::NoneOperation},
        {Pools::HUD3D, Copies::NoneOperation},
        {Pools::Effects,
         Copies::SetActive,
         Wrapper::Effect,
         {Options::PlayerSkillEffect, Options::PlayerModelEffect, Options::Lua}},
        {Pools::HitEffect, Copies::SetActive, Wrapper::Effect},
        {Pools::DropObjectEffect, Copies::SetActive, Wrapper::Effect},
        {Pools::UIEffect, Copies::SetActive, Wrapper::Effect},
        {CSGUIEffectController::poolname},
        {Pools::Attachments, Copies::SetActive, Wrapper::Attachment, {Options::PlayerAttachment, Options::Lua}},
        {Pools::FlowObjects},
    };
    return forms;
}

// The options are told apart here only by the name of the child object; their configs all get the
// same treatment.
void AddOption(SpawnPool& pool, const char* name) {
    SceneObject::Create(name, &pool.transform())
        .AddComponent<RuntimePrefabPoolOptionBehaviour>([](RuntimePrefabPoolOptionBehaviour& option) {
            AssetCacheModule::KeepLonger(option.m_RuntimePrefabPoolConfig);
        });
}

}  // namespace

// Nothing here checks for an earlier call: a second one would create the container and release
// objects again.
void CreateGamePools() {
    for (const Form& form : Forms()) {
        SpawnPool& pool = PoolManager::Create(form.name, nullptr, [&](SpawnPool& made) {
            made.prefabPoolType = form.prefabPoolType;
            made.pooledAssetType = form.pooledAssetType;
            made._dontDestroyOnLoad = true;
        });
        // For example, the pool for Effects gets three children and the one for Attachments two;
        // the other ten rows have no options.
        for (const char* option : form.options) AddOption(pool, option);
    }

    SceneObject& containers = SceneObject::Create("[Pool]Containers");
    // The two container pools are created below this object, so keeping their parent is enough.
    containers.KeepAcrossScenes();
    containers.AddComponent<ContainerObjectPoolManager>([&](ContainerObjectPoolManager& manager) {
        manager.EntityPool = &SceneObject::Create("EntityPool", &containers.transform()).AddComponent<EntityPool>();
        manager.EffectObjectPool =
            &SceneObject::Create("EffectObjectPool", &containers.transform()).AddComponent<TransformPool>();
    });

    SceneObject::Create("ReleaseManager").AddComponent<ReleaseManagerFace>();
    SceneObject::Create("LowMemoryChecker").AddComponent<LowMemoryChecker>();
}

}  // namespace client
