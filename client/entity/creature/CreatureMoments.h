// Lists what happens at certain events of a creature. Each event is one function with the calls in the order in which
// they must run. To add "when a creature is hurt, also ...", add a line to the function in CreatureMoments.cpp.
//
//     CreatureMoments::OnHurt(wolf, {.by = &hero, .value = -128});
//
// Behaviour of a single kind of creature belongs into its class, in the virtual function that is called from here
// (`CommandDead`). Each line must expect that a script called by an earlier one has despawned the creature: `who` is
// then back in its pool, not destroyed.
#pragma once

#include "client/Common.h"

namespace client {

class Creature;

struct CreatureMoments {
    struct Blow {
        Creature* by = nullptr;  // the attacker; null if out of sight, or while a UI scene covers the map
        int64_t value = 0;       // change of health: below 0 for damage, 0 for a miss
        // how the attack hit, as bits; skillJsonConfig chooses the style of the damage number by them
        int flags = 0;
    };

    static void OnHurt(Creature& who, const Blow& blow);
    static void OnDead(Creature& who, bool kick, int64_t killer);
    static void OnFirstSeen(Creature& who);
    static void OnHidden(Creature& who, bool deselect);
    static void OnSeenAgain(Creature& who);
    static void OnDismounted(Creature& who);
};

}  // namespace client
