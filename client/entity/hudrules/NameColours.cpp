#include "client/entity/hudrules/NameColours.h"

#include "client/entity/creature/EntityRecord.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/SceneModel.h"
#include "engine/core/Lists.h"

namespace client {
namespace {

bool IsAvatar(const Creature& so) {
    return dynamic_cast<const Avatar*>(&so) != nullptr;
}

void Rename(Creature& so, const std::string& name) {
    RecordOf(so).set_highpriority_name(name);
    so.RefreshEntityName();
    so.SetHUDName(so.entityName(), false);
}

}  // namespace

bool NameColor_Condition::Apply(Creature& so) {
    if (!Enable) return false;
    so.SetNameColor(nameColor.a == 0 ? so.m_EntityNameColor : nameColor);
    return true;
}

bool GoodEvil_Condition::Apply(Creature& so) {
    if (!Enable || !IsAvatar(so) || !EntityDefines::IsRedName(so)) return false;
    so.SetNameColor(nameColor);
    return true;
}

bool AttackState_Condition::Apply(Creature& so) {
    if (!Enable || !IsAvatar(so)) return false;
    const bool isMarked = EntityDefines::IsGrayName(so);
    so.SetNameColor(isMarked ? AttackColor : nameColor);
    return isMarked;
}

bool MonsterNameColor_Condition::Apply(Creature& so) {
    if (Enable) so.SetNameColor(so.m_EntityNameColor);
    return Enable;
}

bool NameColor_CampCondition::Apply(Creature& so) {
    const Creature* player = EntityManager::MainPlayer();
    if (!Enable || !player || player == &so) return false;
    const bool isEnemy = player->IsEnemy(so);
    const bool keepsOwn = isEnemy ? isEnemyUseEntityNameColor : isFriendlyUseEntityNameColor;
    so.SetNameColor(keepsOwn ? so.m_EntityNameColor : isEnemy ? otherCampNameColor : sameCampNameColor);
    return true;
}

bool Scene_StandPointCondition::Apply(Creature& so) {
    const Creature* player = EntityManager::MainPlayer();
    if (!Enable || !player || player == &so || !Contains(sceneIds, SceneModel::Instance().currentEnterSceneID()) ||
        EntityDefines::IsSameStandPoint(*player, so) || !so.EntityAttr())
        return false;
    if (so.entityType() == TYPE_PET) {
        Rename(so, otherStandPointPlayerName +
                       CommonConfigModel::GetPetShowName(int(so.petKind()), so.GetAttrInt(entity_def::P_MODELID)));
        if (enableChangePetNameColor) so.SetNameColor(otherStandPointPetNameColor);
        return true;
    }
    if (so.entityType() != TYPE_OTHER_PLAYER) return false;
    Rename(so, otherStandPointPlayerName);
    if (enableChangePlayerNameColor) so.SetNameColor(otherStandPointPlayerNameColor);
    return true;
}

bool Name_RestoreCondition::Apply(Creature& so) {
    if (!Enable) return false;
    if (!dynamic_cast<OtherPlayer*>(&so) || !so.EntityAttr()) return true;
    if (!RecordOf(so).highpriority_name().empty())
        Rename(so, "");
    else
        so.SetHUDName(so.entityName(), false);
    return true;
}

}  // namespace client
