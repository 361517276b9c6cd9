// Two buffs want to change the look of the same body, one to ice, one to stone: the latest of those that it has shows, and
// the earlier one again when that has ended.
#pragma once

#include "client/entity/stateeffects/StateEffectBase.h"

namespace client {

class StateEffectManager;

struct StateEffectRestoreStack {
    // None when the row has none, or names a shader that nobody knows.
    static StateEffectPtr LookOf(int64_t handle, const buffconfig& config);
    static StateEffectPtr Latest(const Creature& creature, const StateEffectManager& effects);
};

}  // namespace client
