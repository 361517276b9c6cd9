// When something happens to a creature. Each moment is one list of calls, in the order in which they matter: whoever
// adds "when a creature is hurt, also ..." adds a line to the list in CreatureMoments.cpp, and nothing else.
//
//     CreatureMoments::OnHurt(wolf, {.by = &hero, .value = -128});
//
// What one kind alone does lies in its class, in the virtual operation that the list calls (`CommandDead`). A line must
// expect that a script has ended the creature's life in one before it: `who` is then back in its pool, not destroyed.
#pragma once

#include "client/Common.h"

namespace client {

class Creature;

struct CreatureMoments {
    struct Blow {
        Creature* by = nullptr;  // none: out of sight, or the player doesn't watch fights just now
        int64_t value = 0;       // health that he gains: below 0, or 0 for a blow that missed
        int flags = 0;           // how it hit; skillJsonConfig has a style for each
    };

    static void OnHurt(Creature& who, const Blow& blow);
    static void OnDead(Creature& who, bool kick, int64_t killer);
    static void OnFirstSeen(Creature& who);
    static void OnHidden(Creature& who, bool deselect);
    static void OnSeenAgain(Creature& who);
    static void OnDismounted(Creature& who);
};

}  // namespace client
