// Which message tells the server of a creature's move; and who walks a way along the ground, since all of them stop
// when the map's obstacles change.
#pragma once

#include "client/entity/creature/Creature.h"

namespace client {

class EntityMoveExtend {
public:
    // The player, his pet, and whom else he was given. Of others the server tells.
    static bool IsLedHere(const Creature& c) {
        return c.IsEntityOf(TYPE_MAIN_PLAYER) || c.IsEntityOf(TYPE_PLAYER_PET) || c.isClientControl;
    }
    // A stop is a move whose target is its source. Nothing for whom others walk.
    static void SendMoveToServer(const Creature& c, const Vec3& src, const Vec3& target, bool stopMove);

    static void RegWalker(Creature& cc) { s_WalkingCreatures.insert(&cc); }
    static void UnRegWalker(Creature& cc) { s_WalkingCreatures.erase(&cc); }
    // Their scripts hear of it first (eObstacleChange), while they still know their way.
    static void StopWalkers();

private:
    static inline std::unordered_set<Ref<Creature>> s_WalkingCreatures;
};

}  // namespace client
