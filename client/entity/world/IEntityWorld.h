// The world that a creature lives in: the map, or the small one of a stage or preview. Creatures know theirs by this.
#pragma once

#include "client/net/AttributeStructs.h"
#include "engine/core/Transform.h"

namespace client {

class Creature;
struct buffconfig;

class IEntityWorld {
public:
    virtual ~IEntityWorld() = default;

    virtual Transform* entityRoot() = 0;
    virtual Transform* worldSpaceNodeRoot() = 0;

    // Takes the place of who had that handle before.
    virtual void AddEntity(int64_t handle, Creature& creature) = 0;
    virtual bool FindEntity(int64_t handle, Creature*& creature) const = 0;
    virtual void RemoveEntity(int64_t handle, float delay, bool isClearing) = 0;

    // A stage stops at its end what its creatures began: it records their effects, by handle.
    virtual bool recordingObjects() const = 0;
    virtual void SetRecordingObjects(bool value) = 0;
    virtual void SaveEffectResoure(int id) = 0;
    virtual void ClearResoure() = 0;

    virtual void OnHookBuffAdd(Creature& creature, int64_t src_handle, const buffconfig& buffData) = 0;
    virtual void OnHookBuffRemove(Creature& creature, const CountedPtr<otherPlayerbufferStruct>& buff,
                                  const buffconfig& buffData) = 0;
};

}  // namespace client
