#include "client/entity/hudrules/NameColours.h"

#include "client/entity/kinds/Avatar.h"
#include "client/entity/kinds/CollectableCreature.h"
#include "client/entity/kinds/Monster.h"
#include "client/entity/kinds/Pet.h"
#include "client/entity/world/EntityDefines.h"
#include "client/entity/world/EntityManager.h"
#include "client/script/ColorSettings.h"
#include "engine/text/ColorText.h"

namespace client {
namespace {

bool IsAvatar(const Creature& so) {
    return dynamic_cast<const Avatar*>(&so) != nullptr;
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

// ---- their own colours: a monster's by its kind, a pet's as its owner has chosen

void Monster::SetHUDName(const std::string& name, bool fadeout) {
    const std::string shown = WithLevel(name);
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
