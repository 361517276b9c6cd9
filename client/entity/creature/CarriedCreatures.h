// Those whom a creature carries at named points of its body. The points that pull and hold them are `TransformHook`s,
// found by their nodes' names.
//
//     carried.Hook(horse, srcActionID, rider, "HP_SADDLE");
//     carried.UnHook(horse, "HP_SADDLE", 0, CarriedCreatures::idle);
#pragma once

#include "client/common/components/TransformHook.h"
#include "client/entity/creature/ICreature.h"

namespace client {

class CarriedCreatures {
public:
    static constexpr int idle = -1;  // for whom is let go: no action, back to its idle animation

    // At the last active point of that name; false without one. The carrier runs `srcActionID` unless it is 0.
    bool Hook(ICreature& carrier, int srcActionID, ICreature& dst, const std::string& HP);
    // Whoever hangs at a point of that name.
    void UnHook(ICreature& carrier, const std::string& HP, int srcActionID, int dstActionID);
    void UnHookAll(ICreature& carrier, int srcActionID, int dstActionID);
    void UnHookChild(ICreature& carrier, TransformHook& hook, int dstActionID);

    // By their numbers in ICreature::sLookup.
    const std::set<int>& ids() const { return m_ChildCreatureID; }

private:
    std::set<int> m_ChildCreatureID;
};

}  // namespace client
