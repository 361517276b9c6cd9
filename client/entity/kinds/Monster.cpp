// Configuration and appearance of monsters. See MonsterCamp.cpp for their camp and MonsterLife.cpp for birth, hits and
// death.
#include "client/entity/kinds/Monster.h"

#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/kinds/EffectBody.h"
#include "client/entity/looks/HUDModule.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/entity/world/EntityManager.h"
#include "client/tables/Language.h"
#include "engine/text/ColorText.h"

namespace client {

// ---- identity

bool Monster::GetIsFriendMonster() const {
    return config() && config()->camp == 1;
}
bool Monster::IsMonsterSelectable() const {
    return !typeconfig() || typeconfig()->selectable;
}
int Monster::GetSwitchPriority() const {
    return typeconfig() ? typeconfig()->priority_switch : 0;
}
Vec3 Monster::GetHitMassCenter() const {
    return m_HitMass ? m_HitMass->position() : NPCBase::GetHitMassCenter();
}

// ---- initialization

// Returns the monster's width in metres. The column `volume` is a size class: 1 is one metre wide, 2 three metres.
static float Width(const monsterconfig& row) {
    return float(2 * row.volume - 1);
}

void Monster::InitProperty() {
    NPCBase::InitProperty();
    const int id = entityID32();
    m_MonsterConfig = MonsterModel::Instance().GetMonster(id);
    if (!m_MonsterConfig) return LogError("unable to find monster config id {0}", id);
    const monsterconfig& row = *m_MonsterConfig;
    m_MonsterTypeConfig = MonsterModel::Instance().GetMonsterTypeConfig(row.monsterType);
    RecordOf(*this).set_monster_type(row.monsterType);

    m_RadiusForSkillCollision = row.volume < 1 ? 0 : Width(row) * EntityDefines::HALF_GRID;
    colliderModule()->radiusForSkillCollision = m_RadiusForSkillCollision;
    BodySpeedWeight = float(row.bodySpeedWeight);
    m_DeadBehavior = row.deadBehavior;
    m_DisappearBehavior = row.disappear;
    m_DespawnTime = DespawnTime(row, false);
    if (!IsMonsterSelectable()) SetSelectable(eIsSelectable::eSelectableWithConfig, false, true);
    SetDefaultMoveSpeed(float(row.moveSpeed) * EntityDefines::CMETER_TO_METER);
    SetTurnSpeed(row.turnSpeed >= 1 ? float(row.turnSpeed) : 0);

    if (!EntityDefines::IsEntitySpawning(*this)) ShowFootEffect(false);
    for (int buff : row.clientBornBuff) buffs().AddClientBuff(buff);
}

void Monster::InitializeShadowType(int shadowType) {
    const monsterconfig* row = config();
    m_SelectionScale = row ? float(row->selectionScale) * EntityDefines::PERCENT_100 * Width(*row) : 1;
    NPCBase::InitializeShadowType(row && shadowType >= 0 ? row->shadowType : shadowType);
}

// ---- attributes

bool Monster::IntAttrChangeHandler(int key, int old_value) {
    const bool isDone = NPCBase::IntAttrChangeHandler(key, old_value);
    if (key == creature_def::P_STAND_POINT && StandPoint() != old_value) SetCampValue(GetCampType(*this));
    return isDone;
}

void Monster::OnStateChange(int new_value, int old_value) {
    NPCBase::OnStateChange(new_value, old_value);
    sign().SetOfflineText(new_value & eEntityState::esStateAutoBattle);
}

void Monster::InvakeBodyPartsDirtyPlinthHandler() {
    NPCBase::InvakeBodyPartsDirtyPlinthHandler();
    ChangeWeapon(GetAttrInt(monster_def::P_MONSTER_WEAPON));
}

// ---- effect at its feet

void Monster::ShowFootEffect(bool) {
    if (!config() || config()->footEffect <= 0) return;
    StopFootEffect();
    if (const EffectObject* effect = PlayLoopingEffect(config()->footEffect, *this))
        m_FootEffectHandle = effect->Handle();
}
void Monster::StopFootEffect() {
    if (const int handle = std::exchange(m_FootEffectHandle, 0); handle > 0)
        EffectSystemLocator::effectManager->StopEffect(handle);
}

// ---- overhead display: name, level, colour

// Display flags can be configured for the monster's id, its monster type and its entity type. The first of these that
// has flags decides.
void Monster::SetupHUDFlags() {
    NPCBase::SetupHUDFlags();
    const entity_hud_option* option = HUDInterface::GetOption(entityType());
    if (!option || option->overriding || option->entity_dict.contains(entityID32()) || !typeconfig()) return;
    for (const entity_hud_option_mt_conf& each : option->monster_type_conf) {
        if (each.id != typeconfig()->type) continue;
        HUD_Name_DisplayFlag = eHUD_DisplayFlag(each.name_flag);
        HUD_HP_DisplayFlag = eHUD_DisplayFlag(each.hp_flag);
        return;
    }
}

std::string Monster::WithLevel(const std::string& name) const {
    if (name.empty() || !config() || config()->showlevel <= 0) return name;
    try {
        const std::string pattern = Language::Get("eMonster_HUDName").value_or("");
        return pattern.empty() ? name : fmt::format(fmt::runtime(pattern), name, GetAttrInt(creature_def::P_LEVEL));
    } catch (const std::exception& e) {
        LogException(e, "eMonster_HUDName");
        return name;
    }
}

// Gives the monster's name the colour of its monster type. The rules in hudrules/NameColours.h may replace it.
static void TakeColourOfType(Monster& monster) {
    const monstertype* type = monster.typeconfig();
    const auto color = type ? ParseColor(type->color) : std::nullopt;
    if (!color) return;
    monster.m_EntityNameColor = *color;
    if (monster.FindModule<HUDModule>()) monster.RefreshHUDCondition();
}

void Monster::SetHUDName(const std::string& name, bool fadeout) {
    TakeColourOfType(*this);
    NPCBase::SetHUDName(WithLevel(name), fadeout);
}

}  // namespace client
