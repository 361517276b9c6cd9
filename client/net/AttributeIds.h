// The attributes of entities: id, property and type. Ids from 0 on are assigned by the server, negative ones by the
// client. Above 50, the same id means different things for monsters and for players, so always read it with the table
// of the record's own kind.
//
//     monster_def::P_PET_TITLE == actor_def::P_WEAPON     // both 60
#pragma once

#include "client/Common.h"

#define ENTITY_ATTRIBUTES(X)                                             \
    X(C_HANDLE, -1, handle, int64_t)                                     \
    X(C_NAME, -2, name, std::string)                                     \
    X(C_TYPE, -3, type, int32_t)                                         \
    X(C_NPC_FUNC, -4, npc_func, uint32_t)                                \
    X(C_OWNER, -5, owner, int64_t)                                       \
    X(C_TX, -6, tx, int32_t)                                             \
    X(C_TY, -7, ty, int32_t)                                             \
    X(C_NAMECOLOR, -8, namecolor, uint32_t)                              \
    X(C_MOVETYPE, -9, movetype, uint32_t)                                \
    X(C_USE_SKILLID, -10, use_skillid, uint32_t)                         \
    X(C_USE_SKILLLVL, -11, use_skilllvl, uint32_t)                       \
    X(C_USE_SKILLTIME, -12, use_skilltime, int32_t)                      \
    X(C_IS_TELEPORT, -13, is_teleport, uint32_t)                         \
    X(C_SERVERID, -16, serverid, int32_t)                                \
    X(C_HIGHPRIORITY_NAME, -23, highpriority_name, std::string)          \
    X(C_DROP_MONSTER_ID, -100, drop_monster_id, int32_t)                 \
    X(C_DROP_TEAM_ID, -102, drop_team_id, uint32_t)                      \
    X(C_DROP_COUNT, -105, drop_count, int32_t)                           \
    X(C_DROP_TIMEOUT, -106, drop_timeout, int32_t)                       \
    X(C_DROP_GUILD_ID, -107, drop_guild_id, int32_t)                     \
    X(C_DROP_AWARD_ID, -108, drop_award_id, int32_t)                     \
    X(C_DROP_AWARD_TYPE, -109, drop_award_type, int32_t)                 \
    X(C_ENTITY_NAME_POSTFIX, -300, entity_name_postfix, std::string)     \
    X(C_ENTITY_AI_STATE, -301, entity_ai_state, int32_t)                 \
    X(C_MONSTER_TYPE, -400, monster_type, int32_t)                       \
    X(C_VISIBLE_FOOTMARK, -500, visible_footmark, int32_t)               \
    X(C_CAN_BE_ATK_WITH_PLAYER, -10000, can_be_atk_with_player, int32_t) \
    X(C_IS_ROBOT, -20000, is_robot, int32_t)                             \
    X(C_VISIBLE_QUALITY, -30000, visible_quality, int32_t)               \
    X(C_CAN_NOT_BE_DART, -40000, can_not_be_dart, int32_t)               \
    X(C_HUD_TYPE, -50000, hud_type, int32_t)                             \
    X(C_ASSET_CACHE_TIME, -60000, asset_cache_time, int32_t)             \
    X(P_ID, 0, id, int64_t)                                              \
    X(P_POS_X, 2, x, int32_t)                                            \
    X(P_POS_Y, 3, y, int32_t)                                            \
    X(P_POS_Z, 4, z, int32_t)                                            \
    X(P_MODELID, 5, body, int32_t)                                       \
    X(P_ICON, 6, icon, uint32_t)                                         \
    X(P_DIR, 7, dir, int32_t)

#define CREATURE_ATTRIBUTES(X)                  \
    X(P_LEVEL, 8, level, int32_t)               \
    X(P_HP, 9, hp, uint64_t)                    \
    X(P_MP, 11, mp, int32_t)                    \
    X(P_SPEED, 12, moveSpeed, int32_t)          \
    X(P_MAXHP, 13, maxHP, uint64_t)             \
    X(P_MAXMP, 15, maxMP, uint32_t)             \
    X(P_ATTACK_SPEED, 27, attackSpeed, int32_t) \
    X(P_STATE, 48, state, int32_t)              \
    X(P_STAND_POINT, 50, standPoint, int32_t)

#define MONSTER_ATTRIBUTES(X)                        \
    X(P_PET_TITLE, 60, title, uint32_t)              \
    X(P_PET_COLOR, 61, pet_type, uint32_t)           \
    X(P_MONSTER_WEAPON, 63, monster_weapon, int32_t) \
    X(P_PET_KIND, 66, P_PET_KIND, int32_t)           \
    X(P_THRONE_TYPE, 67, P_THRONE_TYPE, int32_t)

#define ACTOR_ATTRIBUTES(X)                           \
    X(P_WEAPON, 60, weapon, int32_t)                  \
    X(P_MOUNT, 61, mount, int32_t)                    \
    X(P_PK_MOD, 63, pkMode, uint32_t)                 \
    X(P_WING, 65, wing, int32_t)                      \
    X(P_VOCATION, 71, job, int32_t)                   \
    X(P_GUILD_ID, 77, guildId, uint64_t)              \
    X(P_TEAM_ID, 79, teamId, uint32_t)                \
    X(P_SOCIAL, 80, socialMask, uint32_t)             \
    X(P_VIP, 86, vipLv, uint32_t)                     \
    X(P_ACTOR_STATE, 88, actorState, uint32_t)        \
    X(P_CHANGE_MODELID, 103, changeModelId, int32_t)  \
    X(P_SHOW_INFO, 104, showInfo, int32_t)            \
    X(P_PK_VALUE, 110, pkValue, int32_t)              \
    X(P_VIPACTIVE, 111, vipActive, int32_t)           \
    X(P_TIRED_VALUE, 118, tired_value, int32_t)       \
    X(P_FIGHT_VALUE, 145, fightValue, int64_t)        \
    X(P_HUNGUWEAPON, 170, hunguWeapon, int32_t)       \
    X(P_HUNGUWING, 171, hunguWing, int32_t)           \
    X(P_HUNGUHELMET, 172, hunguHelmet, int32_t)       \
    X(P_HUNGUARMOR, 173, hunguArmor, int32_t)         \
    X(P_HUNGUCUFF, 174, hunguCuff, int32_t)           \
    X(P_HUNGUTAIL, 175, hunguTail, int32_t)           \
    X(P_MASK, 183, faceMask, int32_t)                 \
    X(P_HUNGUNECKLACE, 184, hunguNecklace, int32_t)   \
    X(P_HUNGUBRACELET, 185, hunguBracelet, int32_t)   \
    X(P_HUNGULEFTRING, 186, hunguLeftring, int32_t)   \
    X(P_HUNGURIGHTRING, 187, hunguRightring, int32_t) \
    X(P_FOOTMARK, 197, footmark, int32_t)

namespace client {

// Sets the attribute ids to the numbers that `source` contains for their names. Must be called before the first record
// is read. Names in `source` that the client doesn't know are ignored.
void RenumberAttributes(std::initializer_list<std::pair<const char*, int32_t*>> ids,
                        const std::map<std::string, int>& source);

#define ATTRIBUTE_ID(id, number, property, type) static inline int32_t id = number;
#define ATTRIBUTE_PLACE(id, number, property, type) {#id, &id},
#define ATTRIBUTE_IDS(ATTRIBUTES)                                  \
    ATTRIBUTES(ATTRIBUTE_ID)                                       \
    static void SetSource(const std::map<std::string, int>& ids) { \
        RenumberAttributes({ATTRIBUTES(ATTRIBUTE_PLACE)}, ids);    \
    }

#define ALL_CREATURE_ATTRIBUTES(X) ENTITY_ATTRIBUTES(X) CREATURE_ATTRIBUTES(X)
#define ALL_MONSTER_ATTRIBUTES(X) ALL_CREATURE_ATTRIBUTES(X) MONSTER_ATTRIBUTES(X)
#define ALL_ACTOR_ATTRIBUTES(X) ALL_CREATURE_ATTRIBUTES(X) ACTOR_ATTRIBUTES(X)

struct entity_def {
    ATTRIBUTE_IDS(ENTITY_ATTRIBUTES)
};
struct creature_def {
    ATTRIBUTE_IDS(ALL_CREATURE_ATTRIBUTES)
};
struct monster_def {
    ATTRIBUTE_IDS(ALL_MONSTER_ATTRIBUTES)
};
struct actor_def {
    ATTRIBUTE_IDS(ALL_ACTOR_ATTRIBUTES)
};

#undef ATTRIBUTE_IDS
#undef ATTRIBUTE_PLACE
#undef ATTRIBUTE_ID

}  // namespace client
