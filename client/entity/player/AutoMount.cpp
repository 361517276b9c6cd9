// The player gets on his mount by himself after a long enough way on foot, if his scripts agree, and off it when he
// casts a skill.
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/frame/config/OptionInterface.h"
#include "client/net/Protocols.h"
#include "engine/core/Time.h"

namespace client {

void PlayerAvatar::CheckUpMount() {
    const float enough = OptionInterface::playerUpMountDistance;
    const bool counts = enough > 0 && IsMoving() && !isInAttackingAIState && !IsMounting();
    walkDistanceWithoutBattleState = counts ? walkDistanceWithoutBattleState + MoveSpeed() * Time::delta() : 0;
    if (counts && walkDistanceWithoutBattleState >= enough && OnReachUpMountDistance())
        walkDistanceWithoutBattleState = 0;
}

void PlayerAvatar::GetOffToCast(Creature& player) {
    if (player.GetAttrInt(actor_def::P_MOUNT) == 0) return;
    player.UnMountInternal(false);
    Protocols::Protocol_19::Protocol_11_send(0);
}

}  // namespace client
