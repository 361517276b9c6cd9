// Shows the damage number above a creature that was hit, in a style that depends on both creatures.
#pragma once

#include "client/Common.h"

namespace client {

class Creature;

// `value` is negative for a loss of health. `flags` tell how the attack hit; skillJsonConfig decides whether and how
// the number is shown.
void ShowDamageNumber(const Creature& attacker, const Creature& defender, int64_t value, int flags);

}  // namespace client
