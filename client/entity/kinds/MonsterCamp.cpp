// Decides which camp a monster belongs to by comparing its stand point (the number of its side) with the local
// player's. If both are 0, the monster's type decides.
#include "client/entity/kinds/Monster.h"
#include "client/entity/world/EntityManager.h"
#include "client/tables/EntityTables.h"

namespace client {

int Monster::GetCampValueByMonsterType() const {
    const monstertype* type = typeconfig();
    return !type || type->camp < 1 ? EntityDefines::EnemyNPCValue : ShiftLeft(1, type->camp);
}

int Monster::CampAgainst(int playerStandPoint) const {
    if (StandPoint() != playerStandPoint) return EntityDefines::EnemyNPCValue;
    return playerStandPoint == 0 ? GetCampValueByMonsterType() : EntityDefines::NeutralCampValue;
}

void Monster::SetMonsterCampValue(int playerStandPoint) {
    SetCampValue(CampAgainst(playerStandPoint));
}

void Monster::SetMonsterCampValue() {
    if (IsEntityOf(TYPE_COLLECTABLE)) return SetCampValue(EntityDefines::NeutralCampValue);
    m_AIGroupID = EntityDefines::AIGroupOthers;
    const Creature* player = EntityManager::MainPlayer();
    SetCampValue(player ? CampAgainst(player->GetAttrInt(creature_def::P_STAND_POINT)) : GetCampValueByMonsterType());
}

int Monster::GetCampType(const Monster& monster) {
    const Creature* player = EntityManager::MainPlayer();
    const int side = player ? player->GetAttrInt(creature_def::P_STAND_POINT) : 0;
    const bool isNeutral = monster.IsEntityOf(TYPE_COLLECTABLE) || (side != 0 && side == monster.StandPoint());
    return isNeutral ? EntityDefines::NeutralCampValue : EntityDefines::EnemyNPCValue;
}

}  // namespace client
