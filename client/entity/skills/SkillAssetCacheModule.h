// Keeps the effects and sounds of the local player's skills cached.
#pragma once

#include "client/entity/modules/IEntityModule.h"

namespace client {

class SkillModule;

class SkillAssetCacheModule : public IEntityModule, public IOnDestroyEvent {
public:
    explicit SkillAssetCacheModule(Creature&) {}
    EntityModuleType typeID() const override { return EntityModuleType::SkillAssetCacheModule; }
    void OnRecycle() override { Clear(); }
    void OnDestroy() override { Clear(); }

    // Replaces the cached assets. Those that are still needed stay cached.
    void CacheAssets(const SkillModule& skills);
    void Clear();

    std::set<int> cachedEffectIDS, cachedSoundIDS;
};

}  // namespace client
