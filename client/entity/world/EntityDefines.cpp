// Rules that hold for all entities: their configuration, which kinds count as monsters, which creatures can be hit, and
// how they are shown and hidden.
#include "client/entity/world/EntityDefines.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/models/MonsterModel.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/settings/EntityConfig.h"
#include "engine/core/Lists.h"

namespace client {

// ---- the configuration

static Ref<EntityConfig>& Config() {
    static Ref<EntityConfig> config;
    return config;
}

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

// ---- monsters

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

// ---- hits and skills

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

// ---- what is shown for which kind of entity; an empty list means all kinds

bool EntityDefines::IsEntityShowRecvDamage(int type) {
    const std::vector<eEntityType>& kinds = entityCommonConfig().DisplaySkillDamageEntityType;
    return kinds.empty() || Contains(kinds, type);
}

bool EntityDefines::IsEntitySupportMountAnimation(int type) {
    const std::vector<eEntityType>& kinds = entityCommonConfig().IsSupportMountEffect;
    return kinds.empty() || Contains(kinds, type);
}

// ---- what the creature's current state allows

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
