// What the rest of the client asks of the effects, through EffectSystemLocator. Until they are there nothing is played
// or kept.
#pragma once

#include "client/effects/play/EffectObject.h"

namespace engine {
class Transform;
}

namespace client {

class IEffectManager {
public:
    virtual ~IEffectManager() = default;

    // Under a node, at its own place there. Answers the effect's handle, 0 when nothing is played.
    virtual int PlayEffect(int effectID, Transform& parent, float scale, uint8_t lod) { return 0; }
    virtual void StopEffect(int handle) {}

    // For who places it himself: it stands below the effects' own root. None when it can't be played.
    virtual EffectObject* SpawnEffect(int effectID, int LODLevel, int layer, LifeTimeType lifeTime) { return nullptr; }
    // Of a handle; none when it has ended.
    virtual EffectObjectBase* FindEffect(int handle) { return nullptr; }

    // Keeps an effect's bundles and copies ready, with named settings of the spawn pool; empty for its own.
    virtual void RegisterAssetCache(int effectID, const std::string& poolOption) {}
    virtual void UnRegisterAssetCache(int effectID) {}
    // Makes a copy ahead of its use. Answers the effect's bundle; empty for an unknown one and for one that has to be
    // downloaded first.
    virtual std::string Preload(int effectID) { return {}; }
};

}  // namespace client
