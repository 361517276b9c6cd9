// The world a creature lives in, as the creature sees it: the game's map, or the small world of a stage or preview.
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

    // Adds the creature to the world. It replaces the entity that had this handle before.
    virtual void AddEntity(int64_t handle, Creature& creature) = 0;
    virtual bool FindEntity(int64_t handle, Creature*& creature) const = 0;
    virtual void RemoveEntity(int64_t handle, float delay, bool isClearing) = 0;

    // For character previews and cut-scenes: while this is true, the effects that the creatures start are remembered,
    // so that ClearResoure can stop them.
    virtual bool recordingObjects() const = 0;
    virtual void SetRecordingObjects(bool value) = 0;
    virtual void SaveEffectResoure(int id) = 0;
    virtual void ClearResoure() = 0;

    virtual void OnHookBuffAdd(Creature& creature, int64_t src_handle, const buffconfig& buffData) = 0;
    virtual void OnHookBuffRemove(Creature& creature, const CountedPtr<otherPlayerbufferStruct>& buff,
                                  const buffconfig& buffData) = 0;
};

}  // namespace client
