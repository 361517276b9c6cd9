// The local player, as needed by the chat.
//
//     const actor_attr* player = ChatPlayer::Attributes();       // null if the player has no creature in the world
#pragma once

#include "client/entity/creature/ICreature.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/net/EntityAttribute.h"

namespace client {

struct ChatPlayer {
    static const actor_attr* Attributes() {
        const ICreature* avatar = LocalPlayer::creature();
        return avatar ? dynamic_cast<const actor_attr*>(avatar->EntityAttr()) : nullptr;
    }
    // Returns the local player's id, or 0 without a local player.
    static int64_t Id() {
        const actor_attr* player = Attributes();
        return player ? player->id() : 0;
    }
};

}  // namespace client
