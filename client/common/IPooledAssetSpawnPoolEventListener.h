// Callbacks that components of pooled scene objects receive from their pool.
#pragma once

namespace client {

class PooledAsset;

class IPooledAssetSpawnPoolEventListener {
public:
    virtual void OnCreateFromSpawnPool(PooledAsset& pa) {}
    virtual void OnRespawnFromSpawnPool() {}  // taken out of the pool again
    virtual void OnDespawnToSpawnPool() {}    // returned to the pool

protected:
    ~IPooledAssetSpawnPoolEventListener() = default;
};

}  // namespace client
