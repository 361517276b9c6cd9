// Returns whether a creature's model is still loading. The creature's name and shadow stay hidden until the model is
// loaded.
#pragma once

namespace client {

class Creature;

bool IsBodyOnItsWay(const Creature& creature);

}  // namespace client
