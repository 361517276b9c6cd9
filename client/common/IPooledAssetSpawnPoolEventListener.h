// What components of pooled scene objects are told by the pool.
#pragma once

namespace client {

class PooledAsset;

class IPooledAssetSpawnPoolEventListener {
public:
    virtual void OnCreateFromSpawnPool(PooledAsset& pa) {}
    virtual void OnRespawnFromSpawnPool() {}  // taken out again
    virtual void OnDespawnToSpawnPool() {}    // given back

protected:
    ~IPooledAssetSpawnPoolEventListener() = default;
};

}  // namespace client
