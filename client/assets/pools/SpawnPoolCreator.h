// Chooses the kind of PrefabPool and of PooledAsset that a spawn pool uses. The game installs its own choice at
// start-up, before any spawn pool exists.
#pragma once

#include "client/Common.h"

namespace engine {
class SceneObject;
class Transform;
}  // namespace engine

namespace client {

class PooledAsset;
class PrefabPool;
class SpawnPool;

enum class PrefabPoolType { SetActive = 0, NoneOperation = 1, CreateByCode = 2, InActiveRoot = 3 };
BOOST_DESCRIBE_ENUM(PrefabPoolType, SetActive, NoneOperation, CreateByCode, InActiveRoot)
enum class PooledAssetType { GameObject = 0, Effect = 1, CreateByCode = 2, Attachment = 3 };
BOOST_DESCRIBE_ENUM(PooledAssetType, GameObject, Effect, CreateByCode, Attachment)

// Functions that create the pool for a template and the handle for a copy. They are empty if the owner of the spawn
// pool creates these objects itself.
using PrefabPoolCreator = std::function<std::unique_ptr<PrefabPool>(Transform& newPrefab)>;
using PooledAssetCreator = std::function<std::shared_ptr<PooledAsset>(SpawnPool& pool, SceneObject& instance)>;

class SpawnPoolCreator {
public:
    virtual ~SpawnPoolCreator() = default;
    virtual PrefabPoolCreator GetPrefabPoolCreator(PrefabPoolType) const { return CreatePrefabPool; }
    virtual PooledAssetCreator GetPooledAssetCreator(PooledAssetType) const { return CreatePooledAsset; }

    static std::unique_ptr<PrefabPool> CreatePrefabPool(Transform& newPrefab);
    static std::unique_ptr<PrefabPool> CreateNOOPPrefabPool(Transform& newPrefab);
    static std::shared_ptr<PooledAsset> CreatePooledAsset(SpawnPool& pool, SceneObject& instance);
};

class SpawnPoolCreatorMMORPG final : public SpawnPoolCreator {
public:
    PrefabPoolCreator GetPrefabPoolCreator(PrefabPoolType poolType) const override;
    PooledAssetCreator GetPooledAssetCreator(PooledAssetType assetType) const override;
};

struct PoolSystemLocator {
    // Chooses the kinds of PrefabPool and PooledAsset for all spawn pools; never null.
    static inline std::shared_ptr<const SpawnPoolCreator> spawnPoolCreator = std::make_shared<SpawnPoolCreator>();
    static void Provide(std::shared_ptr<const SpawnPoolCreator> creator) { spawnPoolCreator = std::move(creator); }
};

}  // namespace client
