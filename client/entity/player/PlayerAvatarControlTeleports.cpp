// Leaving through a teleport point: at once, or with an animation that starts when the player's model is loaded. Some
// teleport points are disabled.
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/player/StorySystem.h"
#include "client/entity/trains/TrainStation.h"
#include "client/frame/contracts/PlayerNotices.h"
#include "client/net/Protocols.h"
#include "client/scene/SceneModel.h"
#include "client/scene/live/MapManager.h"
#include "client/tables/Language.h"
#include "engine/core/Attempt.h"
#include "engine/core/Time.h"
#include "engine/math/Numbers.h"

namespace client {
namespace {

double lastJumpTime = -1e9;  // real time
SequenceHandle departure;    // a teleport that starts when the player's model is loaded, which may never happen

struct Jump {
    int teleportID, dir, camYaw, behaviorID;
    float x, y;
};

void Req_JumpToServer(int teleportID) {
    if (NetworkManager::Instance().SocketState() == eSocketHelperState::eCommunication)
        Protocols::Protocol_0::Protocol_27_send(teleportID);
}

// Returns the teleport point near `place`. Compares whole metres, and the squared distance with the unsquared ranges,
// because the maps are made for this formula.
const teleportconfig* TeleportUnder(const Vec3& place) {
    constexpr float farthest = 6;
    if (!MapManager::hasInstance()) return nullptr;
    for (const teleportconfig* each : MapManager::Instance().GetTeleportsInCurrentScene()) {
        const float dx = float(each->posx - ToInt(place.x)), dz = float(each->posy - ToInt(place.z));
        const float distance = dx * dx + dz * dz;
        if (distance < farthest && distance < each->clientRange) return each;
    }
    return nullptr;
}

// Asks the player's script whether to skip the teleport animation.
bool WantsNoJump(const Creature& player) {
    bool answer = false;
    if (ScriptTable table = player.GetLuaTable())
        if (ScriptFunction function = table.Function("TeleportImmediate"))
            Attempt("TeleportImmediate", [&] { answer = function.Call<bool>(); });
    return answer;
}

void DoJump(PlayerAvatar& player, const Jump& jump) {
    lastJumpTime = Time::realTime();
    Req_JumpToServer(jump.teleportID);
    StorySystem::Instance().SetJumpPositon(jump.dir, jump.x, jump.y, jump.camYaw);
    player.teleportCommandAHeadID = jump.teleportID;
    WalkNavMeshCommand::KeepStopToItself(player);
    player.StopAllCommands();
    player.CommandTeleport(jump.x, jump.y, jump.teleportID, jump.behaviorID, float(jump.dir), float(jump.camYaw), true);
}

Sequence WaitForFakeAwake(Ref<PlayerAvatar> player, Jump jump) {
    co_await Until([player] { return player->IsBodyLoaded(); });
    DoJump(*player, jump);
}

}  // namespace

// ---- leaving through a teleport point

std::function<bool(int)> PlayerAvatarControl::isTrainStation = [](int teleportID) {
    const TrainsServerCenter* trains = TrainsServerCenter::OfMap();
    return trains && trains->FindTrainStation(teleportID);
};

bool PlayerAvatarControl::CheckIfArrivedTeleport() {
    // Seconds between two teleports. Keeps neighbouring teleport points from sending the player back and forth.
    constexpr double pause = 1;
    PlayerAvatar* player = PlayerAvatar::Instance();
    if (!player || !GetCanCheckTeleport() || Time::realTime() - lastJumpTime < pause ||
        player->GetAbnormalCondition(eAbnormalConditions::eOnTrain))
        return false;
    const Ref<PlayerAvatar> departing = player;
    const teleportconfig* teleport = TeleportUnder(player->GetPosition3D());
    if (!teleport || IsTeleportDisabled(*teleport, *player)) return false;
    if (departing) departing->OnTeleportEvent(false, 1, 0);
    if (departing)
        DepartFromTeleport(teleport->id, float(teleport->toPosx), float(teleport->toPosy), ToInt(departing->Dir()),
                           teleport->cameraYaw, teleport->behaviorid);
    return true;
}

void PlayerAvatarControl::DepartFromTeleport(int teleportID, float x, float y, int dir, int camYaw, int behaviorID) {
    const Ref<PlayerAvatar> player = PlayerAvatar::Instance();
    if (!player) return;
    departure.Stop();
    // delays the next teleport: the player may stop on the same point again before the server replies
    lastJumpTime = Time::realTime();
    // If the teleport leads to another map, the player stays at the current position until the server replies: `x` and
    // `y` belong to the other map, and the server may refuse the teleport.
    const auto* teleport = FindRow<teleportconfig>(teleportID);
    const bool isOfOtherMap = teleport && teleport->isJump();
    if (behaviorID == 0 || !isTrainStation(teleportID) || WantsNoJump(*player)) {
        Req_JumpToServer(teleportID);
        if (!player) return;
        return isOfOtherMap ? player->StopMoveCommand(true) : player->TeleportImmediate(dir, x, y, camYaw, true);
    }
    const Vec2 goal = isOfOtherMap ? player->GetPosition2D() : Vec2(x, y);
    const Jump jump{teleportID, dir, camYaw, behaviorID, goal.x, goal.y};
    if (!player->IsBodyLoaded()) {  // no animation without a model: the server sets the position
        Req_JumpToServer(teleportID);
        return StorySystem::Instance().SetJumpPositon(dir, goal.x, goal.y, camYaw);
    }
    // The script may end a disguise first; then the player's own model has to load before the animation.
    if (ScriptTable table = player->GetLuaTable())
        if (ScriptFunction function = table.Function("PlinthCallFakeAwake"))
            Attempt("PlinthCallFakeAwake", [&] { function(table, false); });
    if (!player) return;
    if (player->IsBodyLoaded())
        DoJump(*player, jump);
    else
        departure = player->StartSequence(WaitForFakeAwake(player, jump));
}

// ---- disabled teleports: those to maps for higher levels, and those disabled by scripts. The player is told why.

namespace {

std::map<int, std::string> disabledTeleports;  // by teleport id: the reason shown to the player; may be empty
double reasonTime = -1e9;                      // real time at which the player was last told why a teleport is disabled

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
    // `reasons` may be shorter than the other lists, but must reach up to the last disabled teleport.
    const auto lastClosed = std::find(flags.rbegin(), flags.rend(), true);
    if (flags.size() != ids->size() || reasons.size() < size_t(flags.rend() - lastClosed))
        throw BadArgument(fmt::format("the lists differ in length: {} teleports, {} flags and {} reasons", ids->size(),
                                      flags.size(), reasons.size()));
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
