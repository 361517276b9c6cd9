// What the rest of the client asks of the effects, through EffectSystemLocator. Until they are there nothing is played
// or kept.
#pragma once

#include "client/Common.h"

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

    // Keeps an effect's bundles and copies ready, with named settings of the spawn pool; empty for its own.
    virtual void RegisterAssetCache(int effectID, const std::string& poolOption) {}
    virtual void UnRegisterAssetCache(int effectID) {}
    // Makes a copy ahead of its use. Answers the effect's bundle; empty for an unknown one and for one that has to be
    // downloaded first.
    virtual std::string Preload(int effectID) { return {}; }
};

}  // namespace client
