// Sends a creature's movement to the server with the message for its kind, and keeps track of the creatures that follow
// a path, because all of them stop when the obstacles of the map change.
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

class EntityMoveExtend {
public:
    // True if this client moves the creature: the local player, its pet, and creatures that the server put under the
    // client's control. The server moves all others.
    static bool IsLedHere(const Creature& c) {
        return c.IsEntityOf(TYPE_MAIN_PLAYER) || c.IsEntityOf(TYPE_PLAYER_PET) || c.isClientControl;
    }
    // Sends a movement to the server, unless the server itself moves the creature. A stop is sent as a move whose
    // target is its source.
    static void SendMoveToServer(const Creature& c, const Vec3& src, const Vec3& target, bool stopMove);

    static void RegWalker(Creature& cc) { s_WalkingCreatures.insert(&cc); }
    static void UnRegWalker(Creature& cc) { s_WalkingCreatures.erase(&cc); }
    // Stops all creatures that follow a path. Their scripts are notified first (eObstacleChange), while the path is
    // still known.
    static void StopWalkers();

private:
    static inline std::unordered_set<Ref<Creature>> s_WalkingCreatures;
};

}  // namespace client
