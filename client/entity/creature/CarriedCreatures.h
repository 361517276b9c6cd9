// Those whom a creature carries at named points of its body. The points that pull and hold them are `TransformHook`s,
// found by their nodes' names; who hangs on one stands in it.
//
//     CarriedCreatures::Hook(horse, srcActionID, rider, "HP_SADDLE");
//     CarriedCreatures::UnHook(horse, "HP_SADDLE", 0, CarriedCreatures::idle);
//
// Who loses his place is let go, too: another takes it, or it isn't seen any more.
#pragma once

#include "client/common/components/TransformHook.h"
#include "client/entity/creature/ICreature.h"

namespace client {

struct CarriedCreatures {
    static constexpr int idle = -1;  // for whom is let go: no action, back to its idle animation

    // At the last active point of that name; false without one. The carrier runs `srcActionID` unless it is 0.
    static bool Hook(ICreature& carrier, int srcActionID, ICreature& dst, const std::string& HP);
    // Whoever hangs at a point of that name, or nobody but `who`.
    static void UnHook(ICreature& carrier, const std::string& HP, int srcActionID, int dstActionID,
                       const ICreature* who = nullptr);
    static void UnHookAll(ICreature& carrier, int srcActionID, int dstActionID);
    static void UnHookChild(ICreature& carrier, TransformHook& hook, int dstActionID);

    // By their numbers in ICreature::sLookup.
    static std::set<int> Ids(const ICreature& carrier);
};

}  // namespace client
