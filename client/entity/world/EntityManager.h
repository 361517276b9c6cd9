// What others install in the world of creatures.
#pragma once

#include "client/Common.h"

namespace client {

class ICreature;

class EntityManager {
public:
    // The style of the signs over a creature's head. None before the rules are loaded.
    static inline std::function<int(ICreature& creature)> onHUDStyleRefresh;
};

}  // namespace client
