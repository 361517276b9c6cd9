#include "client/entity/hudrules/NameColours.h"

#include "client/entity/kinds/Avatar.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityManager.h"

namespace client {
namespace {

bool IsAvatar(const Creature& so) {
    return dynamic_cast<const Avatar*>(&so) != nullptr;
}

}  // namespace

bool NameColor_Condition::Apply(Creature& so) {
    if (!Enable) return false;
    so.sign().SetNameColor(nameColor.a == 0 ? so.m_EntityNameColor : nameColor);
    return true;
}

bool GoodEvil_Condition::Apply(Creature& so) {
    if (!Enable || !IsAvatar(so) || !EntityDefines::IsRedName(so)) return false;
    so.sign().SetNameColor(nameColor);
    return true;
}

bool AttackState_Condition::Apply(Creature& so) {
    if (!Enable || !IsAvatar(so)) return false;
    const bool isMarked = EntityDefines::IsGrayName(so);
    so.sign().SetNameColor(isMarked ? AttackColor : nameColor);
    return isMarked;
}

bool MonsterNameColor_Condition::Apply(Creature& so) {
    if (Enable) so.sign().SetNameColor(so.m_EntityNameColor);
    return Enable;
}

bool NameColor_CampCondition::Apply(Creature& so) {
    const Creature* player = EntityManager::MainPlayer();
    if (!Enable || !player || player == &so) return false;
    const bool isEnemy = player->IsEnemy(so);
    const bool keepsOwn = isEnemy ? isEnemyUseEntityNameColor : isFriendlyUseEntityNameColor;
    so.sign().SetNameColor(keepsOwn ? so.m_EntityNameColor : isEnemy ? otherCampNameColor : sameCampNameColor);
    return true;
}

}  // namespace client
