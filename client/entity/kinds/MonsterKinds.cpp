#include "client/entity/kinds/MonsterKinds.h"

#include "client/tables/EntityTables.h"

namespace client {

int HumanMonster::GetCampValueByMonsterType() const {
    const monstertype* type = typeconfig();
    return !type || type->camp < 1 ? EntityDefines::NeutralCampValue : ShiftLeft(1, type->camp);
}

void Summon::InitAIProperty() {
    m_AIGroupID = EntityDefines::AIGroupNone;
    m_CampValue = EntityDefines::NeutralCampValue;
    Creature* owner = nullptr;
    if (!FindOwner(owner)) return;
    SetTurnSpeed(EntityDefines::DEFAULT_TURNSPEED);
    TurnTo(owner->Dir());
}

}  // namespace client
