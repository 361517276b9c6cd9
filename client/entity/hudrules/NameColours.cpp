#include "client/entity/hudrules/NameColours.h"

#include "client/entity/creature/EntityRecord.h"
#include "client/entity/kinds/CollectableCreature.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/kinds/OtherPlayer.h"
#include "client/entity/kinds/Pet.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityManager.h"
#include "client/scene/SceneModel.h"
#include "client/script/ColorSettings.h"
#include "client/tables/Language.h"
#include "engine/core/Lists.h"
#include "engine/text/ColorText.h"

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

// ---- their own colours: a monster's by its kind, some with their level; a pet's as its owner has chosen

static std::string WithLevel(const std::string& name, int level) {
    try {
        const std::string pattern = Language::Get("eMonster_HUDName").value_or("");
        return pattern.empty() ? name : fmt::format(fmt::runtime(pattern), name, level);
    } catch (const std::exception& e) {
        LogException(e, "eMonster_HUDName");
        return name;
    }
}

void Monster::SetHUDName(const std::string& name, bool fadeout) {
    const bool showsLevel = !name.empty() && config() && config()->showlevel > 0;
    const std::string shown = showsLevel ? WithLevel(name, GetAttrInt(creature_def::P_LEVEL)) : name;
    if (const auto color = typeconfig() ? ParseColor(typeconfig()->color) : std::nullopt) {
        m_EntityNameColor = *color;
        if (FindModule<HUDModule>()) RefreshHUDCondition();
    }
    NPCBase::SetHUDName(shown, fadeout);
}

void CollectableCreature::SetHUDName(const std::string& name, bool fadeout) {
    if (name.empty()) return;
    const std::string color = m_MonsterTypeConfig ? m_MonsterTypeConfig->color : "";
    if (color.empty()) return NPCBase::SetHUDName(name, fadeout);
    const char* mark = color.starts_with('#') ? "" : "#";
    NPCBase::SetHUDName(fmt::format("<color={}{}>{}</color>", mark, color, name), fadeout);
}

void Pet::SetHUDName(const std::string& name, bool fadeout) {
    NPCBase::SetHUDName(name, fadeout);
    SetNameColorWithAttr();
}
void Pet::SetNameColorWithAttr() {
    if (const uint32_t color = GetAttrUInt(monster_def::P_PET_COLOR))
        SetNameColor(ColorSettings::Instance().GetColor(std::to_string(color)));
}

}  // namespace client
