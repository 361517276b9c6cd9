#include "client/entity/world/EntityExtend.h"

#include "client/entity/player/PlayerAvatarControl.h"

namespace client {

bool EntityExtend::InPlayerTeam(const actor_attr& record, bool& hasTeam) {
    const ICreature* player = PlayerAvatarControl::playerAvatar();
    auto* mine = player ? dynamic_cast<const actor_attr*>(player->EntityAttr()) : nullptr;
    hasTeam = mine && mine->teamId() != 0;
    return hasTeam && record.teamId() == mine->teamId();
}
bool EntityExtend::InPlayerTeam(const Creature& player, bool& hasTeam) {
    auto* record = dynamic_cast<const actor_attr*>(player.EntityAttr());
    hasTeam = false;
    return record && InPlayerTeam(*record, hasTeam);
}

}  // namespace client
