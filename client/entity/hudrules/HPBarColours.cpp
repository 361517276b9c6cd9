#include "client/entity/hudrules/HPBarColours.h"

#include "client/entity/kinds/Avatar.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityManager.h"

namespace client {

bool HPBar_FriendCondition::Apply(Creature& so) {
    if (!Enable) return false;
    const Creature* player = EntityManager::MainPlayer();
    if (!player) return true;
    const auto* monster = dynamic_cast<const Monster*>(&so);
    const bool isPlayer = player == &so;
    if (isPlayer || (monster && monster->GetIsFriendMonster()))
        so.sign().SetHPBarSprite(friendHPSprite);
    else
        so.sign().SetHPBarSprite(player->IsEnemy(so)      ? enemyHPSprite
                                 : player->IsFriendly(so) ? friendHPSprite
                                                          : neutralHPSprite);
    return !isPlayer;
}

bool HPBar_TeamCondition::Apply(Creature& so) {
    if (!Enable) return false;
    const Creature* player = EntityManager::MainPlayer();
    if (!player) return true;
    if (!dynamic_cast<const Avatar*>(&so) || so.handle() == player->handle() || !EntityDefines::IsSameTeam(*player, so))
        return false;
    so.sign().SetHPBarSprite(sameTeamHPSprite);
    return true;
}

}  // namespace client
