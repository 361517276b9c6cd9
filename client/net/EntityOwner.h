// Determines to whom a creature belongs, using only its attribute record.
#pragma once

#include "client/net/IEntityReceiver.h"
#include "client/net/eEntityType.h"

namespace client {

struct EntityOwner {
    // Returns true if players type the names of entities of this kind; the names of all others come from the game's own
    // texts.
    static bool IsNamedByPlayers(int type) {
        constexpr int kinds[] = {TYPE_OTHER_PLAYER, TYPE_MAIN_PLAYER,     TYPE_PET,     TYPE_PLAYER_PET,
                                 TYPE_SUMMON,       TYPE_PLAYER_FOLLOWER, TYPE_FOLLOWER};
        return std::find(std::begin(kinds), std::end(kinds), type) != std::end(kinds);
    }
    // Returns true for monsters and pets that belong to the local player.
    static bool IsPlayer(const EntityAttribute* record) {
        auto* monster = dynamic_cast<const monster_attr*>(record);
        return monster && monster->owner() != 0 && monster->owner() == IEntityReceiver::Instance().MainPlayerHandle();
    }
};

}  // namespace client
