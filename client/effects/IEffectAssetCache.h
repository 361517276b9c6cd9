// What asset code asks of the effects: to keep an effect's bundles and copies ready. Until they are there nothing is
// kept.
#pragma once

#include "client/Common.h"

namespace client {

class IEffectAssetCache {
public:
    virtual ~IEffectAssetCache() = default;
    // With named settings of the spawn pool; empty for its own.
    virtual void RegisterAssetCache(int effectID, const std::string& poolOption) {}
    virtual void UnRegisterAssetCache(int effectID) {}
    // Makes a copy ahead of its use. Answers the effect's bundle; empty for an unknown one and for one that has to be
    // downloaded first.
    virtual std::string Preload(int effectID) { return {}; }

    // Never none.
    static inline std::shared_ptr<IEffectAssetCache> current = std::make_shared<IEffectAssetCache>();
};

}  // namespace client
