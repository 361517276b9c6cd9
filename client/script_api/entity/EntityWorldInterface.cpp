#include "client/script_api/entity/EntityWorldInterface.h"

#include "client/entity/culling/EntityCullerSubSystem.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/models/PlayerAvatarModel.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/EntityWorld.h"
#include "engine/core/Lists.h"

namespace client {

// ---- hiding entities

static EntityCullManager& Culling() {
    return TheEntityWorld().cullManager();
}
static void UpdateIf(bool updateNow) {
    if (updateNow) TheEntityWorld().entityCullGroupSubSystem().UpdateCullGroupState();
}

void EntityCullInterface::EntityCullManager_Intialize(const std::vector<int>& args) {
    const int most = At(args, 0), out = At(args, 1), check = At(args, 2);
    s_maxUnCullPreUpdate = most;
    m_CullOutInterval = float(out);
    m_CullCheckInterval = float(check);
}

void EntityCullInterface::EntityCullManager_EnableBlockRule(const std::string& name, bool enable) {
    Culling().EnableBlockRule(name, enable);
}
void EntityCullInterface::EntityCullManager_EnableCullRule(const std::string& name, bool enable) {
    Culling().EnableCullRule(name, enable);
}
void EntityCullInterface::EntityCullManager_SetBlockRule(const std::string& name, int entityType,
                                                         const std::optional<std::string>& condition, int extraFlag) {
    Culling().SetBlockRule(name, entityType, condition, extraFlag);
}
void EntityCullInterface::EntityCullManager_SetMonsterCullRule(const std::string& name, bool enabled, int radius,
                                                               int maxCount, const std::string& cnd) {
    Culling().SetMonsterCullRule(name, enabled, maxCount);
}
void EntityCullInterface::EntityCullManager_SetOtherPlayerCullRule(const std::string& name, bool enabled, int radius,
                                                                   int maxCount, bool updateNow) {
    Culling().SetOtherPlayerCullRule(name, enabled, maxCount);
    UpdateIf(updateNow);
}
void EntityCullInterface::EntityAttrCondition_ApplyRules(int uncullCount, bool updateNow) {
    Culling().ApplyRules();
    UpdateIf(updateNow);
}
void EntityCullInterface::EntityCullManager_SetIsCullAllEntity(bool isCull, bool exceptPlayer) {
    Culling().SetBlockAllEntity(isCull, exceptPlayer, false);
}
void EntityCullInterface::EntityCullManager_EnabledCull(bool isCull) {
    Culling().EnabledCull(isCull);
}
void EntityCullInterface::EntityCullManager_SetEntityCreateCondition(int entityType, const std::string& condition) {
    LogError("SetEntityCreateCondition Not Implemented");
}
void EntityCullInterface::EntityCullManager_IsCullSkill(bool flag) {
    EntityCullManager::m_IsCullSkill = flag;
}

// ---- the local player

void EntityPlayerInterface::PlayerAvatarControl_SetTeleportDisabled(const std::optional<std::vector<int>>& ids,
                                                                    const std::vector<bool>& flags,
                                                                    const std::vector<std::string>& disableReasons) {
    PlayerAvatarControl::SetTeleportDisabled(ids, flags, disableReasons);
}
void EntityPlayerInterface::PlayerAvatarControl_SetAllTeleportDisabled(bool flag) {
    PlayerAvatarControl::SetAllTeleportDisabled(flag);
}
void EntityPlayerInterface::PlayerAvatarControl_SetTeleportCheckIntervals(int checkInterval, int reportErrorInterval) {
    PlayerAvatarControl::s_teleportCheckInterval = float(checkInterval);
    PlayerAvatarControl::s_disabledTeleportErrorInterval = float(reportErrorInterval);
}

void EntityPlayerInterface::SetCancelSelectDistance(const std::vector<int>& key, const std::vector<float>& value) {
    if (value.size() < key.size())
        throw BadArgument(
            fmt::format("SetCancelSelectDistance got {} keys, but {} distances", key.size(), value.size()));
    PlayerAvatarControl::CancelSelectDistance.clear();
    for (size_t i = 0; i < key.size(); ++i) PlayerAvatarControl::CancelSelectDistance[key[i]] = value[i];
}
void EntityPlayerInterface::ClearCurrentSelectEffect() {
    PlayerAvatarControl::ClearCurrentSelectEffect();
}
void EntityPlayerInterface::SetPlayerAvatar(PlayerAvatar* player) {
    PlayerAvatarControl::SetPlayerAvatar(player);
}
void EntityPlayerInterface::SetPlayerAvatarAttr(const CountedPtr<actor_attr>& attr) {
    PlayerAvatarModel::Instance().SetAttribute(attr);
}

static void WithPlayer(std::string_view operation, const std::function<void(PlayerAvatar&)>& call) {
    if (PlayerAvatar* player = PlayerAvatar::Instance())
        call(*player);
    else
        LogError("{} o = null", operation);
}
void EntityPlayerInterface::PlayerAvatar_StartAIModule(int machineid, const std::string& statename, bool forceUpdate,
                                                       const std::string& errorstate) {
    WithPlayer("PlayerAvatar_StartAIModule",
               [&](PlayerAvatar& player) { player.StartAIModule(machineid, statename, forceUpdate, errorstate); });
}
void EntityPlayerInterface::PlayerAvatar_StopAIModule() {
    WithPlayer("PlayerAvatar_StopAIModule", [](PlayerAvatar& player) { player.StopAIModule(); });
}
void EntityPlayerInterface::PlayerAvatar_StartNormalAttack() {
    WithPlayer("PlayerAvatar_StartNormalAttack", [](PlayerAvatar& player) { player.StartNormalAttack(); });
}
void EntityPlayerInterface::PlayerAvatar_StopNormalAttack() {
    WithPlayer("PlayerAvatar_StopNormalAttack", [](PlayerAvatar& player) { player.StopNormalAttack(); });
}

}  // namespace client
