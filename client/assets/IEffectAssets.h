// The assets of an effect, by its number. Only the effects know which ones these are: their manager answers here.
#pragma once

#include "client/Common.h"

namespace client {

class IEffectAssets {
public:
    virtual ~IEffectAssets() = default;

    // Never none.
    static inline std::shared_ptr<IEffectAssets> current = std::make_shared<IEffectAssets>();

    // Makes a copy; answers the bundle, empty for an unknown one and for one that must be downloaded.
    virtual std::string Preload(int effectID, const std::string& spawnPoolName = {}) { return {}; }
    // Keeps bundles and copies, with named settings of the spawn pool. Each name is somebody else's wish, and whoever
    // goes takes only his own.
    virtual void RegisterAssetCache(int effectID, const std::string& option, const std::string& spawnPoolName = {}) {}
    virtual void UnRegisterAssetCache(int effectID, const std::string& option, const std::string& spawnPoolName = {}) {}
};

}  // namespace client
