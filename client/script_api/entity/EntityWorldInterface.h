// Settings for the world of entities as a whole, made by scripts: which entities to hide, how many to draw, and which
// teleports are closed.
//
//     Lua.EntityInterface.EntityCullManager_SetBlockRule("pets", PET, "eval_block_pet", 1)
//     Lua.EntityInterface.PlayerAvatarControl_SetAllTeleportDisabled(true)
#pragma once

#include "client/net/EntityAttribute.h"

namespace client {

class PlayerAvatar;

// Decides by rules which entities are hidden. Each rule has a name; see EntityCullManager.
class EntityCullInterface {
public:
    // These values are stored but have no effect: creatures appear as soon as the culling lets them through.
    static inline int s_maxUnCullPreUpdate = 16;
    static inline float m_CullOutInterval = 3, m_CullCheckInterval = 1, CullForwardOffset = 0,
                        initVisibleInterval = 0.3f;
    static inline bool isQueueInitVisible = false;
    static inline std::vector<int> s_cullAbleMonsterType, queueVisibleFilterTypes;

    static void EntityCullManager_Intialize(const std::vector<int>& args);
    static void EntityCullManager_SetMonsterCullTypes(const std::vector<int>& types) { s_cullAbleMonsterType = types; }
    static void EntityCullManager_SetIsQueueCullVisible(bool isQueue) { isQueueInitVisible = isQueue; }
    static void EntityCullManager_SetCullVisibleInterval(float interval) { initVisibleInterval = interval; }
    static void EntityCullManager_SetQueueVisibleFilterTypes(const std::vector<int>& types) {
        queueVisibleFilterTypes = types;
    }
    static void EntityCullManager_cullForwardOffset(float cullForwardOffset) { CullForwardOffset = cullForwardOffset; }
    static void EntityCullManager_ApplyCull(int id) {}
    static void EntityCullManager_ApplyCull(int64_t handle) {}

    static void EntityCullManager_EnableBlockRule(const std::string& name, bool enable);
    static void EntityCullManager_EnableCullRule(const std::string& name, bool enable);
    static void EntityCullManager_SetBlockRule(const std::string& name, int entityType,
                                               const std::optional<std::string>& condition, int extraFlag);
    static void EntityCullManager_SetMonsterCullRule(const std::string& name, bool enabled, int radius, int maxCount,
                                                     const std::string& cnd);
    static void EntityCullManager_SetOtherPlayerCullRule(const std::string& name, bool enabled, int radius,
                                                         int maxCount, bool updateNow);
    static void EntityAttrCondition_ApplyRules(int uncullCount, bool updateNow);
    static void EntityCullManager_SetIsCullAllEntity(bool isCull, bool exceptPlayer);
    static void EntityCullManager_EnabledCull(bool isCull);
    static void EntityCullManager_SetEntityCreateCondition(int entityType, const std::string& condition);
    static void EntityCullManager_IsCullSkill(bool flag);

    BOOST_DESCRIBE_CLASS(EntityCullInterface, (),
                         (EntityCullManager_Intialize, EntityCullManager_SetMonsterCullTypes,
                          EntityCullManager_SetIsQueueCullVisible, EntityCullManager_SetCullVisibleInterval,
                          EntityCullManager_SetQueueVisibleFilterTypes, EntityCullManager_cullForwardOffset,
                          (void(int))EntityCullManager_ApplyCull, (void(int64_t))EntityCullManager_ApplyCull,
                          EntityCullManager_EnableBlockRule, EntityCullManager_EnableCullRule,
                          EntityCullManager_SetBlockRule, EntityCullManager_SetMonsterCullRule,
                          EntityCullManager_SetOtherPlayerCullRule, EntityAttrCondition_ApplyRules,
                          EntityCullManager_SetIsCullAllEntity, EntityCullManager_EnabledCull,
                          EntityCullManager_SetEntityCreateCondition, EntityCullManager_IsCullSkill),
                         (), ())
};

// Operations on the local player. Those that need a local player log an error if there is none.
class EntityPlayerInterface {
public:
    // Closes the teleports whose flag is true, each with its reason, and opens the others. nil opens all.
    static void PlayerAvatarControl_SetTeleportDisabled(const std::optional<std::vector<int>>& ids,
                                                        const std::vector<bool>& flags,
                                                        const std::vector<std::string>& disableReasons);
    static void PlayerAvatarControl_SetAllTeleportDisabled(bool flag);
    static void PlayerAvatarControl_SetTeleportCheckIntervals(int checkInterval, int reportErrorInterval);
    static void SetCancelSelectDistance(const std::vector<int>& key, const std::vector<float>& value);
    static void ClearCurrentSelectEffect();
    static void SetPlayerAvatar(PlayerAvatar* player);
    static void SetPlayerAvatarAttr(const CountedPtr<actor_attr>& attr);
    static void PlayerAvatar_StartAIModule(int machineid, const std::string& statename, bool forceUpdate,
                                           const std::string& errorstate);
    static void PlayerAvatar_StopAIModule();
    static void PlayerAvatar_StartNormalAttack();
    static void PlayerAvatar_StopNormalAttack();

    BOOST_DESCRIBE_CLASS(EntityPlayerInterface, (),
                         (PlayerAvatarControl_SetTeleportDisabled, PlayerAvatarControl_SetAllTeleportDisabled,
                          PlayerAvatarControl_SetTeleportCheckIntervals, SetCancelSelectDistance,
                          ClearCurrentSelectEffect, SetPlayerAvatar, SetPlayerAvatarAttr, PlayerAvatar_StartAIModule,
                          PlayerAvatar_StopAIModule, PlayerAvatar_StartNormalAttack, PlayerAvatar_StopNormalAttack),
                         (), ())
};

}  // namespace client
