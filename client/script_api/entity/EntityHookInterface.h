// Ending lives, who carries whom, and the moments at which the host asks the scripts.
//
//     Lua.EntityInterface.EntityManager_OnEntityTeleport(function(handle, action, x, z, dir, type)
//         return {action, type}          -- as told; nil or {}: the scripts move it themselves
//     end)
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"

namespace client {

class EntityHookInterface {
public:
    static void KillAllEntities();
    static void KillEntity(int64_t handle);  // at once; nobody aims at it any more
    // The first carries the second, at the `TransformHook` of that name in its model; false without one.
    static bool HookCreature(int64_t srchandle, int srcActionID, int64_t dsthandle, int dstActionID,
                             const std::string& HP, bool mount);
    // As soon as both are there and the buff's point has come.
    static void HookCreatureByAddQueue(int64_t src_handle, int src_actionID, int64_t dst_handle, int dst_actionID,
                                       int buffID);
    static bool UnHookCreature(int64_t srchandle, int buffID);
    static void UnHookAll(int64_t srchandle, int srcActionID, int dstActionID);

    using Teleport = std::function<std::optional<std::vector<int>>(int64_t, int, int, int, int, int)>;
    static void EntityManager_OnEntityTeleport(const Teleport& callback);
    // Of behaviours that wait for an answer: true lets them go on.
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
