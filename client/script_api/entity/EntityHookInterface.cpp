#include "client/script_api/entity/EntityHookInterface.h"

#include "client/action/leaves/Leaves.h"
#include "client/entity/control/FindCreature.h"
#include "client/script_api/entity/EntityWorld.h"

namespace client {

// ---- ends

void EntityHookInterface::KillAllEntities() {
    TheEntityWorld().KillAllEntities();
}
void EntityHookInterface::KillEntity(int64_t handle) {
    TheEntityWorld().RemoveEntity(handle, -1, true);
    TheEntityWorld().ClearCurrentTarget(handle);
}

// ---- who carries whom

bool EntityHookInterface::HookCreature(int64_t srchandle, int srcActionID, int64_t dsthandle, int dstActionID,
                                       const std::string& HP, bool mount) {
    Creature *source = FindCreature(srchandle), *rider = FindCreature(dsthandle);
    return source && rider && source->Hook(srcActionID, *rider, dstActionID, HP);
}

// ---- what the host asks

void EntityHookInterface::SetEntityBehaviorEvent(const BehaviorEvent& eventCallback) {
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
