#include "client/entity/world/EntityDefines.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/settings/EntityConfig.h"
#include "client/frame/config/OptionInterface.h"
#include "engine/core/Lists.h"

namespace client {
namespace {

Ref<EntityConfig>& Config() {
    static Ref<EntityConfig> config;
    return config;
}

const actor_attr* PlayerRecord(const Creature& creature) {
    return dynamic_cast<const actor_attr*>(creature.EntityAttr());
}
bool HasSocialBit(const Creature& creature, int bit) {
    const actor_attr* record = PlayerRecord(creature);
    return record && record->socialMask() >> bit & 1;
}

}  // namespace

EntityConfig* EntityDefines::entityConfig() {
    return Config().get();
}
void EntityDefines::SetEntityConfig(EntityConfig* config) {
    Config() = config;
}
EntityCommonConfig& EntityDefines::entityCommonConfig() {
    static auto& builtIn = *new EntityCommonConfig;
    EntityConfig* config = entityConfig();
    return config ? config->entityCommonConfig() : builtIn;
}

// ---- camps

void EntityDefines::Init() {
    EntityEnemy[MainPlayerAndPetCampValue] = EnemyPlayerCampValue | EnemyNPCValue;
    EntityFriendly[MainPlayerAndPetCampValue] = MainPlayerAndPetCampValue;
    EntityNeutralOrFriendly[MainPlayerAndPetCampValue] = NeutralOrFriendlyCampValue;
    SetMonsterEntityTypes({TYPE_MONSTER, TYPE_HUMAN_MONSTER});
}

void EntityDefines::SetEntityRelationFlags(int mode, int key, int campValue) {
    Relation& relation = mode == 0 ? EntityFriendly : mode == 1 ? EntityNeutralOrFriendly : EntityEnemy;
    relation[key] = campValue;
}

int EntityDefines::Related(const Relation& relation, int camp) {
    auto found = relation.find(camp & CampMaskValue);
    return found == relation.end() ? 0 : found->second;
}

// ---- players and monsters

bool EntityDefines::IsSameTeam(const Creature& p0, const Creature& p1) {
    const actor_attr *a = PlayerRecord(p0), *b = PlayerRecord(p1);
    return a && b && a->teamId() != 0 && a->teamId() == b->teamId();
}
bool EntityDefines::IsSameGuild(const Creature& p0, const Creature& p1) {
    const actor_attr *a = PlayerRecord(p0), *b = PlayerRecord(p1);
    return a && b && a->guildId() != 0 && a->guildId() == b->guildId();
}
bool EntityDefines::IsSameServer(const Creature& p0, const Creature& p1) {
    const actor_attr *a = PlayerRecord(p0), *b = PlayerRecord(p1);
    return a && b && a->serverid() == b->serverid();
}
bool EntityDefines::IsSameStandPoint(const Creature& p0, const Creature& p1) {
    const int a = p0.GetAttrInt(creature_def::P_STAND_POINT), b = p1.GetAttrInt(creature_def::P_STAND_POINT);
    return a == b || a == -1 || b == -1;
}
bool EntityDefines::IsGrayName(const Creature& p0) {
    return HasSocialBit(p0, 7);
}
bool EntityDefines::IsRedName(const Creature& p0) {
    return HasSocialBit(p0, 8);
}

void EntityDefines::SetMonsterEntityTypes(const std::vector<int>& entityTypes) {
    MonsterEntityTypes.insert(entityTypes.begin(), entityTypes.end());
}
bool EntityDefines::IsMonsterType(const Creature& cc) {
    return MonsterEntityTypes.contains(cc.entityType());
}
bool EntityDefines::IsEntitySpawning(const Creature& obj) {
    return obj.GetAttrInt(entity_def::C_ENTITY_AI_STATE) >> 8 & 1;
}
bool EntityDefines::IsCommonMonsterUnsafe(const Creature& target) {
    const monsterconfig* config = target.monsterConfig();
    const monstertype* type = config ? MonsterModel::Instance().GetMonsterTypeConfig(config->monsterType) : nullptr;
    return !type || type->type == 0;
}

// ---- blows and skills

bool EntityDefines::IsNotAttackable(const Creature& mainEnt, const Creature& ent) {
    if (const EntityCollideFilter filter = m_EntityCollideFilterLuaFunc)
        return filter(mainEnt.stringHandle(), ent.stringHandle(), 0);
    if (!ent.IsEntityOf(TYPE_MONSTER) || !mainEnt.IsEntityOf(TYPE_MAIN_PLAYER)) return false;
    const monsterconfig* config = ent.monsterConfig();
    const actor_attr* player = PlayerRecord(mainEnt);
    return config && player && OptionInterface::IsMonsterTypesAboutTried(config->monsterType) &&
           player->tired_value() >= OptionInterface::Max_Tired_Value;
}

bool EntityDefines::IsNotCollidable(Creature& mainEnt, const Creature& ent, int inputFlag, bool ignoreDead,
                                    bool ignoreSelf, float mainEntHeight, float SkillCollideHeight) {
    if (!ent.IsCollider2DLogicFlag(inputFlag) || (ignoreDead && ent.IsDead()) || (ignoreSelf && &ent == &mainEnt) ||
        !ent.IsSelectable() || mainEnt.OnCheckIsNotCollidable(ent))
        return true;
    return std::abs(ent.GetPosition3D().y - mainEntHeight) > SkillCollideHeight;
}
bool EntityDefines::IsEnemyNotCollidable(Creature& mainEnt, const Creature& ent, int inputFlag, bool ignoreDead,
                                         bool ignoreSelf, float mainEntHeight, float SkillCollideHeight) {
    return IsNotCollidable(mainEnt, ent, inputFlag, ignoreDead, ignoreSelf, mainEntHeight, SkillCollideHeight) ||
           IsNotAttackable(mainEnt, ent);
}

float EntityDefines::EntityWeightPower(const Creature& c, float MaxWeight) {
    return (MaxWeight - c.BodySpeedWeight) * PERCENT_100;
}

bool EntityDefines::IsSkillEffectDisabled(const Creature& creature) {
    return !creature.IsVisible() || creature.disableEffect;
}
bool EntityDefines::IsEntityShowRecvDamage(int type) {
    const std::vector<int>& kinds = entityCommonConfig().DisplaySkillDamageEntityType;
    return kinds.empty() || Contains(kinds, type);
}
bool EntityDefines::IsEntitySupportMountAnimation(int type) {
    const std::vector<int>& kinds = entityCommonConfig().IsSupportMountEffect;
    return kinds.empty() || Contains(kinds, type);
}

bool EntityDefines::CanDoSomething(Creature& mainEnt) {
    return mainEnt.CanWalk() || mainEnt.CanUseSkill() || mainEnt.CanAttack();
}
bool EntityDefines::CanAcceptNewCommand(Creature& mainEnt) {
    return CanDoSomething(mainEnt) && !mainEnt.IsRunningMainCommand();
}

// ---- showing and hiding

void EntityDefines::SetCreatureModelVisible(Creature& mainEnt, bool isVisible, bool isShadowVisible, bool isHUDVisibe,
                                            bool deselectWhenHide, int flag) {
    mainEnt.SetModelVisible(isVisible, flag, deselectWhenHide);
    mainEnt.SetShadowEnable(isShadowVisible, flag);
    mainEnt.SetHUDEnable(isHUDVisibe, flag);
}
void EntityDefines::SetCreatureRendererVisible(Creature& mainEnt, bool isVisible, bool isShadowVisible,
                                               bool isHUDVisibe, bool deselectWhenHide, int flag) {
    mainEnt.visiblityModule()->SetRendererLayerVisible(isVisible, flag, deselectWhenHide);
    mainEnt.SetShadowEnable(isShadowVisible, flag);
    mainEnt.SetHUDEnable(isHUDVisibe, flag);
}
void EntityDefines::RestoreVisible(Creature& mainEnt, int flag) {
    SetCreatureModelVisible(mainEnt, true, true, true, false, flag);
    mainEnt.visiblityModule()->SetRendererLayerVisible(true, flag, false);
}

}  // namespace client
