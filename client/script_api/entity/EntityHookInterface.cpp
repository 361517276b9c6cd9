/*
 * Forwards script calls about removing and carrying entities to the entity world and its hook
 * subsystem, and stores script callbacks where the client looks them up. HookCreature acts at once
 * on two creatures that must both exist, whereas the queued variant leaves the matter to
 * EntityHookSubSystem. The callback setters write to static slots, so a later call replaces the
 * earlier callback.
 */
#include "client/script_api/entity/EntityHookInterface.h"

#include "client/entity/control/FindCreature.h"
#include "client/entity/subsystems/EntityHookSubSystem.h"
#include "client/entity/subsystems/EntityTeleportSubSystem.h"
#include "client/entity/world/EntityWorld.h"
#include "client/steps/Steps.h"

namespace client {

// ---- removing entities

void EntityHookInterface::KillAllEntities() {
    TheEntityWorld().KillAllEntities();
}
void EntityHookInterface::KillEntity(int64_t handle) {
    // Must come first: once the entity is gone, the creatures that target it can't be found.
    TheEntityWorld().ClearCurrentTarget(handle);
    TheEntityWorld().RemoveEntity(handle, -1, true);
}

// ---- creatures that carry others

bool EntityHookInterface::HookCreature(int64_t srchandle, int srcActionID, int64_t dsthandle, int dstActionID,
                                       const std::string& HP, bool mount) {
    Creature *source = FindCreature(srchandle), *rider = FindCreature(dsthandle);
    // Evaluated from left to right: if either handle finds no creature, the result is false and
    // nothing is hooked.
    return source && rider && source->Hook(srcActionID, *rider, dstActionID, HP);
}
void EntityHookInterface::HookCreatureByAddQueue(int64_t src_handle, int src_actionID, int64_t dst_handle,
                                                 int dst_actionID, int buffID) {
    // The subsystem can be absent; the request is then dropped without an error.
    if (auto* hooks = TheEntityWorld().SubSystem<EntityHookSubSystem>())
        hooks->OnHookBuffAdd(src_handle, src_actionID, dst_handle, dst_actionID, buffID);
}
bool EntityHookInterface::UnHookCreature(int64_t srchandle, int buffID) {
    auto* hooks = TheEntityWorld().SubSystem<EntityHookSubSystem>();
    // False also when there is no hook subsystem.
    return hooks && hooks->OnUnHook(srchandle, buffID);
}
void EntityHookInterface::UnHookAll(int64_t srchandle, int srcActionID, int dstActionID) {
    if (auto* hooks = TheEntityWorld().SubSystem<EntityHookSubSystem>())
        hooks->UnHookAll(srchandle, srcActionID, dstActionID);
}

// ---- callbacks of the C++ client

void EntityHookInterface::EntityManager_OnEntityTeleport(const Teleport& callback) {
    EntityTeleportSubSystem::entityTeleportCallback = callback;
}
void EntityHookInterface::SetEntityBehaviorEvent(const BehaviorEvent& eventCallback) {
    // This is the same variable that EntityInterface::Bind offers to scripts as
    // `entityBehaviorEvent`, so both ways reach one callback.
    ActionCallbacks::entityBehaviorEvent = eventCallback;
}
void EntityHookInterface::SetEntityCollideFilterLuaFunc(
    const Delegate<bool(const std::string&, const std::string&, uint8_t)>& callback) {
    EntityDefines::SetEntityCollideFilterLuaFunc(callback);
}
void EntityHookInterface::SetSkillCollideHeight(float val) {
    EntityDefines::SkillCollideHeight = val;
}

}  // namespace client
