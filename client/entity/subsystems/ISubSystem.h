// A service of the entity world. It is notified when creatures are added and removed, and may delay a removal. If it
// implements IUpdateEvent or ILateUpdateEvent, it is also updated every frame. The world calls all subsystems in the
// order in which they were added.
//
//     class EntityHookSubSystem : public SubSystemBase, public EntitySystem::SubSystem::IUpdateEvent { ... };
#pragma once

#include "client/Common.h"

namespace client {

class Creature;
class EntityManager;

enum class SubSystemRet { None = 0, EntityRemoved = 1 };

class ISubSystem {
public:
    virtual ~ISubSystem() = default;
    // Called when the removal of an entity is requested, even if CanEntityRemove then delays it or the handle is
    // unknown.
    virtual void OnRemoveEntity(int64_t handle, float delay, bool isClearing) = 0;
    virtual void OnEnterEntityWorld(Creature& creature) = 0;
    virtual void OnKillAllEntities() = 0;  // called before the world is emptied
    virtual void OnLeaveSceneMap(bool isLoadFromNewMap) = 0;
    virtual void OnPlayerTeleportFinish() = 0;
    virtual SubSystemRet OnTeleportFinish(int64_t handle) = 0;
    // returns false to delay the removal; only called for other players
    virtual bool CanEntityRemove(const Creature& creature) = 0;
    virtual void OnStart() = 0;
    virtual void OnDestroy() = 0;
};

class SubSystemBase : public ISubSystem {
public:
    EntityManager* owner = nullptr;  // the world to which the subsystem was added

    void OnLeaveSceneMap(bool isLoadFromNewMap) override {}
    void OnPlayerTeleportFinish() override {}
    SubSystemRet OnTeleportFinish(int64_t handle) override { return SubSystemRet::None; }
    bool CanEntityRemove(const Creature& creature) override { return true; }
    void OnStart() override {}
    void OnDestroy() override {}
};

namespace EntitySystem::SubSystem {

class IUpdateEvent {
public:
    virtual void OnUpdate() = 0;

protected:
    ~IUpdateEvent() = default;
};

class ILateUpdateEvent {
public:
    virtual void OnLateUpdate() = 0;

protected:
    ~ILateUpdateEvent() = default;
};

}  // namespace EntitySystem::SubSystem
}  // namespace client
