// Chooses between several buffs that change the material of the same model, for example to ice and to stone: the latest
// one is shown, and when it ends, the earlier one again.
#pragma once

#include "client/entity/stateeffects/StateEffectBase.h"

namespace client {

class StateEffectManager;

struct StateEffectRestoreStack {
    // Creates the effect that shows the material or shader of the buff's row. Returns null if the row sets neither, or
    // an unknown shader.
    static StateEffectPtr LookOf(int64_t handle, const buffconfig& config);
    static StateEffectPtr Latest(const Creature& creature, const StateEffectManager& effects);
};

}  // namespace client
