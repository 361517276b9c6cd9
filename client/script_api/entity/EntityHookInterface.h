// Removes entities, lets a creature carry another, and sets callbacks by which scripts can change teleports, react to
// events of action graphs, and decide who may not be attacked.
//
//     Lua.EntityInterface.EntityManager_OnEntityTeleport(function(handle, action, x, z, dir, type)
//         return {action, type}  -- teleports the entity as the server said; nil or {}: the scripts move it themselves
//     end)
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"

namespace client {

class EntityHookInterface {
public:
    static void KillAllEntities();
    // Removes the entity immediately; creatures that target it lose their target.
    static void KillEntity(int64_t handle);
    // The first creature carries the second at the `TransformHook` called `HP` in its model. Returns false if the model
    // has no such point.
    static bool HookCreature(int64_t srchandle, int srcActionID, int64_t dsthandle, int dstActionID,
                             const std::string& HP, bool mount);
    // Lets the first creature carry the second as soon as both exist and the first one's model has the point that the
    // buff `buffID` names.
    static void HookCreatureByAddQueue(int64_t src_handle, int src_actionID, int64_t dst_handle, int dst_actionID,
                                       int buffID);
    static bool UnHookCreature(int64_t srchandle, int buffID);
    static void UnHookAll(int64_t srchandle, int srcActionID, int dstActionID);

    using Teleport = std::function<std::optional<std::vector<int>>(int64_t, int, int, int, int, int)>;
    static void EntityManager_OnEntityTeleport(const Teleport& callback);
    // Called when an action graph sends an event to the scripts. If it returns false, the graph's step fails, unless
    // the step ignores the result.
    using BehaviorEvent = std::function<bool(int eventType, int behavior, int creatureClientID, int64_t handle)>;
    static void SetEntityBehaviorEvent(const BehaviorEvent& eventCallback);
    static void SetEntityCollideFilterLuaFunc(
        const Delegate<bool(const std::string& attacker, const std::string& target, uint8_t)>& callback);
    static void SetSkillCollideHeight(float val);

    BOOST_DESCRIBE_CLASS(EntityHookInterface, (),
                         (KillAllEntities, KillEntity, HookCreature, HookCreatureByAddQueue, UnHookCreature, UnHookAll,
                          EntityManager_OnEntityTeleport, SetEntityBehaviorEvent, SetEntityCollideFilterLuaFunc,
                          SetSkillCollideHeight),
                         (), ())
};

}  // namespace client
