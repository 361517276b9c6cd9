// After a long enough way on foot the player gets on his mount by himself, if his scripts agree.
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/frame/config/OptionInterface.h"
#include "engine/core/Time.h"

namespace client {

void PlayerAvatar::CheckUpMount() {
    const float enough = OptionInterface::playerUpMountDistance;
    const bool counts = enough > 0 && IsMoving() && !isInAttackingAIState && !IsMounting();
    walkDistanceWithoutBattleState = counts ? walkDistanceWithoutBattleState + MoveSpeed() * Time::delta() : 0;
    if (counts && walkDistanceWithoutBattleState >= enough && OnReachUpMountDistance())
        walkDistanceWithoutBattleState = 0;
}

}  // namespace client
