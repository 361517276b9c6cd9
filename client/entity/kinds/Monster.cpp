#include "client/entity/kinds/Monster.h"

#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/kinds/EffectBody.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/modules/ColliderModule.h"
#include "client/entity/world/EntityManager.h"
#include "client/tables/Language.h"
#include "engine/text/ColorText.h"

namespace client {

// ---- what it is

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

// ---- its camp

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

bool Monster::IntAttrChangeHandler(int key, int old_value) {
    const bool isDone = NPCBase::IntAttrChangeHandler(key, old_value);
    if (key == creature_def::P_STAND_POINT && StandPoint() != old_value) SetCampValue(GetCampType(*this));
    return isDone;
}

// ---- how it is set up. Its volume counts half metres from the middle: 1 is half a metre, 2 one and a half.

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
    for (int buff : row.clientBornBuff) AddClientBuff(buff);
}

void Monster::InitializeShadowType(int shadowType) {
    const monsterconfig* row = config();
    m_SelectionScale = row ? float(row->selectionScale) * EntityDefines::PERCENT_100 * Width(*row) : 1;
    NPCBase::InitializeShadowType(row && shadowType >= 0 ? row->shadowType : shadowType);
}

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

void Monster::OnStateChange(int new_value, int old_value) {
    NPCBase::OnStateChange(new_value, old_value);
    SetOfflineText(new_value & eEntityState::esStateAutoBattle);
}

void Monster::InvakeBodyPartsDirtyPlinthHandler() {
    NPCBase::InvakeBodyPartsDirtyPlinthHandler();
    ChangeWeapon(GetAttrInt(monster_def::P_MONSTER_WEAPON));
}

void Monster::ShowFootEffect(bool) {
    if (!config() || config()->footEffect <= 0) return;
    StopFootEffect();
    if (const EffectObject* effect = PlayLoopingEffect(config()->footEffect, transform()))
        m_FootEffectHandle = effect->Handle();
}
void Monster::StopFootEffect() {
    if (const int handle = std::exchange(m_FootEffectHandle, 0); handle > 0)
        EffectSystemLocator::effectManager->StopEffect(handle);
}

}  // namespace client
