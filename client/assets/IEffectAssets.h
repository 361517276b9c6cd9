// Access to the assets of an effect by the effect's id. Implemented by the effect manager, since only the effects know
// their assets.
#pragma once

#include "client/Common.h"

namespace client {

class IEffectAssets {
public:
    virtual ~IEffectAssets() = default;

    // The implementation in use. Never null: while there is no effect manager, its functions do nothing.
    static inline std::shared_ptr<IEffectAssets> current = std::make_shared<IEffectAssets>();

    // Creates a copy of the effect in the pool and returns the name of its bundle. Returns an empty string if the
    // effect is unknown or its bundle must be downloaded first.
    virtual std::string Preload(int effectID, const std::string& spawnPoolName = {}) { return {}; }
    // Keep the effect's bundle and its pooled copies in memory, using the named culling settings of the spawn pool.
    // Several callers can do so with different options; each must release its own.
    virtual void RegisterAssetCache(int effectID, const std::string& option, const std::string& spawnPoolName = {}) {}
    virtual void UnRegisterAssetCache(int effectID, const std::string& option, const std::string& spawnPoolName = {}) {}
};

}  // namespace client
