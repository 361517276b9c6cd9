// Lets a creature carry others at named points of its model. The points are `TransformHook` components, found by the
// names of their nodes; each pulls one creature to itself and then carries it.
//
//     CarriedCreatures::Hook(horse, srcActionID, rider, "HP_SADDLE");
//     CarriedCreatures::UnHook(horse, "HP_SADDLE", 0, CarriedCreatures::idle);
//
// A carried creature is also let go when another creature takes its point, and when the creature or the point is
// deactivated.
#pragma once

#include "client/common/components/TransformHook.h"
#include "client/entity/creature/ICreature.h"

namespace client {

struct CarriedCreatures {
    static constexpr int idle = -1;  // value for `dstActionID`: runs no action, but plays the idle animation

    // Hooks `dst` to the last active point named `HP`; returns false if there is no such point. The carrier runs
    // `srcActionID` unless it is 0.
    static bool Hook(ICreature& carrier, int srcActionID, ICreature& dst, const std::string& HP);
    // Releases the creature at the first occupied point named `HP`. With `who` given, only that creature is released.
    static void UnHook(ICreature& carrier, const std::string& HP, int srcActionID, int dstActionID,
                       const ICreature* who = nullptr);
    static void UnHookAll(ICreature& carrier, int srcActionID, int dstActionID);
    static void UnHookChild(ICreature& carrier, TransformHook& hook, int dstActionID);

    // Returns the carried creatures' ids in ICreature::sLookup.
    static std::set<int> Ids(const ICreature& carrier);
};

}  // namespace client
