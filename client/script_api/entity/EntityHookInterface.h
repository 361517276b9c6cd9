// Ending lives, who carries whom, and the moments at which the host asks the scripts.
#pragma once

#include "client/Common.h"
#include "engine/core/Delegate.h"

namespace client {

class EntityHookInterface {
public:
    static void KillAllEntities();
    static void KillEntity(int64_t handle);  // at once; nobody aims at it any more

    static bool HookCreature(int64_t srchandle, int srcActionID, int64_t dsthandle, int dstActionID,
                             const std::string& HP, bool mount);

    // Of behaviours that wait for an answer: true lets them go on.
    using BehaviorEvent = std::function<bool(int eventType, int behavior, int creatureClientID, int64_t handle)>;
    static void SetEntityBehaviorEvent(const BehaviorEvent& eventCallback);
    static void SetEntityCollideFilterLuaFunc(
        const Delegate<bool(const std::string& attacker, const std::string& target, uint8_t)>& callback);
    static void SetSkillCollideHeight(float val);

    BOOST_DESCRIBE_CLASS(EntityHookInterface, (),
                         (KillAllEntities, KillEntity, HookCreature, SetEntityBehaviorEvent,
                          SetEntityCollideFilterLuaFunc, SetSkillCollideHeight),
                         (), ())
};

}  // namespace client
