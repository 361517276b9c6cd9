// The number that rises from whom a skill hits, in the style that fits the two of them.
#pragma once

#include "client/Common.h"

namespace client {

class Creature;

// `value` is below 0 for a loss. `flags`: how it hit; skillJsonConfig tells which numbers show.
void ShowDamageNumber(const Creature& attacker, const Creature& defender, int64_t value, int flags);

}  // namespace client
