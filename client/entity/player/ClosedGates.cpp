// Which gates and teleports don't let the player through: to maps for higher levels, and those that scripts close. He
// is told why.
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/frame/contracts/PlayerNotices.h"
#include "client/scene/SceneModel.h"
#include "client/tables/Language.h"
#include "engine/core/Time.h"

namespace client {

namespace {

std::map<int, std::string> disabledTeleports;  // with the reason
double reasonTime = -1e9;                      // real time

bool IsLevelTooLow(const teleportconfig& teleport, const Creature& player) {
    const sceneconfig* scene = teleport.isJump() ? SceneModel::GetSceneConfig(teleport.toSceneid) : nullptr;
    auto* record = dynamic_cast<const creature_attr*>(player.EntityAttr());
    return scene && record && int(record->level()) < scene->minlevel;
}

}  // namespace

bool PlayerAvatarControl::IsTransferPoinDisabled(const teleportconfig& teleport, const Creature& player) {
    if (!IsLevelTooLow(teleport, player)) return false;
    PlayerNotices::SendPlayerWarning(Language::Get("teleport_error_level").value_or(""));
    return true;
}

bool PlayerAvatarControl::IsTeleportDisabled(const teleportconfig& teleport, Creature& player) {
    if (IsTransferPoinDisabled(teleport, player)) return true;
    auto closed = disabledTeleports.find(teleport.id);
    if (closed == disabledTeleports.end()) return false;
    if (Time::realTime() - reasonTime <= s_disabledTeleportErrorInterval) return true;
    reasonTime = Time::realTime();
    if (const std::string reason = closed->second; !reason.empty())
        PlayerNotices::SendPlayerWarning(reason);
    else
        player.OnEntityEvent(eEntityEvent::eTeleportDisable, teleport.id);
    return true;
}

void PlayerAvatarControl::SetTeleportDisabled(const std::optional<std::vector<int>>& ids,
                                              const std::vector<bool>& flags, const std::vector<std::string>& reasons) {
    if (!ids) return disabledTeleports.clear();
    if (flags.size() != ids->size() || reasons.size() != ids->size())
        throw BadArgument(
            fmt::format("{} teleports, {} flags and {} reasons", ids->size(), flags.size(), reasons.size()));
    for (size_t i = 0; i < ids->size(); ++i)
        if (flags[i])
            disabledTeleports[(*ids)[i]] = reasons[i];
        else
            disabledTeleports.erase((*ids)[i]);
}

void PlayerAvatarControl::ResetTeleportDisabled() {
    disabledTeleports.clear();
    s_isAllTeleportDisabled = false;
}

}  // namespace client
