// Decides by camp which creatures are enemies or friends and which may be attacked. A monster gets its camp from its
// kind and the player's side (Monster::SetMonsterCampValue), another player from the PK mode (PKModeControl), which
// uses the functions for players below.
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityDefines.h"
#include "client/frame/config/OptionInterface.h"
#include "engine/core/Attempt.h"

namespace client {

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

// ---- players

static const actor_attr* PlayerRecord(const Creature& creature) {
    return dynamic_cast<const actor_attr*>(creature.EntityAttr());
}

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

static bool HasSocialBit(const Creature& creature, int bit) {
    const actor_attr* record = PlayerRecord(creature);
    return record && record->socialMask() >> bit & 1;
}
bool EntityDefines::IsGrayName(const Creature& p0) {
    return HasSocialBit(p0, 7);
}
bool EntityDefines::IsRedName(const Creature& p0) {
    return HasSocialBit(p0, 8);
}

// ---- who may not be attacked: the scripts' filter decides. Without one, a local player who is too tired can't attack
// some types of monsters.

bool EntityDefines::IsNotAttackable(const Creature& mainEnt, const Creature& ent) {
    if (const EntityCollideFilter filter = m_EntityCollideFilterLuaFunc) {
        bool refuses = false;  // stays false if the filter throws: the target can then be attacked
        Attempt("the scripts' filter of attackable entities",
                [&] { refuses = filter(mainEnt.stringHandle(), ent.stringHandle(), 0); });
        return refuses;
    }
    if (!ent.IsEntityOf(TYPE_MONSTER) || !mainEnt.IsEntityOf(TYPE_MAIN_PLAYER)) return false;
    const monsterconfig* config = ent.monsterConfig();
    const actor_attr* player = PlayerRecord(mainEnt);
    return config && player && OptionInterface::IsMonsterTypesAboutTried(config->monsterType) &&
           player->tired_value() >= OptionInterface::Max_Tired_Value;
}

}  // namespace client
