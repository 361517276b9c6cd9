// True while a creature's model is still loading. Until then its name and shadow are hidden, too.
#pragma once

namespace client {

class Creature;

bool IsBodyOnItsWay(const Creature& creature);

}  // namespace client
