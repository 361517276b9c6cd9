#include "client/entity/subsystems/EntityTeleportSubSystem.h"

#include "client/actor/model/Actor.h"
#include "client/entity/commands/MoveCommands.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/models/SkillModel.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/contracts/IMapCamera.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/scene/SceneModel.h"
#include "engine/core/Errors.h"

namespace client {
namespace {

struct Metres {
    float x, z;
    explicit Metres(const EntityTeleportSubSystem::Teleport& teleport)
        : x(float(teleport.x) * EntityDefines::CMETER_TO_METER),
          z(float(teleport.z) * EntityDefines::CMETER_TO_METER) {}
};

void PlaceAtOnce(Creature& creature, const EntityTeleportSubSystem::Teleport& teleport) {
    const Metres place(teleport);
    creature.StopMainCommand();
    creature.TeleportImmediate(teleport.endDir, place.x, place.z, -1, false);
}

bool IsByAction(const EntityTeleportSubSystem::Teleport& teleport) {
    return teleport.type == EntityTeleportSubSystem::byAction || teleport.type == EntityTeleportSubSystem::byKick;
}

// Returns whether the server only confirms a teleport that the client has already started.
bool TakeConfirmation(Creature& creature, const EntityTeleportSubSystem::Teleport& teleport) {
    auto* player = dynamic_cast<PlayerAvatar*>(&creature);
    if (!player || IsByAction(teleport) || teleport.actionID < 1 || player->teleportCommandAHeadID != teleport.actionID)
        return false;
    player->teleportCommandAHeadID = 0;
    return true;
}

}  // namespace

void EntityTeleportSubSystem::HandleEntityTeleport(int64_t entityHandle, Teleport teleport) {
    if (entityTeleportCallback && TeleportLuaOverride(entityHandle, teleport)) return;
    Creature* creature = owner->FindEntity(entityHandle);
    if (!creature) return;
    creature->HandleTeleportFinish(teleport.type, teleport.actionID);
    if (EntityCullManager::m_IgnoreSkillNetPacket) return PlaceAtOnce(*creature, teleport);
    if (TakeConfirmation(*creature, teleport)) return;
    WalkNavMeshCommand::KeepStopToItself(*creature);
    creature->StopMove(false, true);
    if (teleport.actionID >= 1 &&
        (IsByAction(teleport) ? TeleportByAction(*creature, teleport) : TeleportByTeleportPoint(*creature, teleport)))
        return;
    PlaceAtOnce(*creature, teleport);
    IMapCamera* camera = teleport.type == byPointAndResetCamera ? MapCameraLocator::mapCamera() : nullptr;
    if (camera) camera->ResetCameraPositionNow();
}

bool EntityTeleportSubSystem::TeleportLuaOverride(int64_t handle, Teleport& teleport) {
    const std::optional<std::vector<int>> answer =
        entityTeleportCallback(handle, teleport.actionID, teleport.x, teleport.z, teleport.endDir, teleport.type);
    if (!answer || answer->empty()) return true;
    const std::vector<int>& values = *answer;
    if (values.size() != 2 && values.size() < 5)
        throw OutOfRange(
            fmt::format("the scripts' answer to a teleport has {} numbers; 2 or at least 5 are needed", values.size()));
    teleport.actionID = uint16_t(values[0]);
    if (values.size() == 2) {
        teleport.type = uint8_t(values[1]);
        return false;
    }
    teleport.x = values[1];
    teleport.z = values[2];
    teleport.endDir = uint16_t(values[3]);
    teleport.type = uint8_t(values[4]);
    return false;
}

// Runs the behaviour of a skill action, which moves the creature to the destination. This is only done for the local
// player and for creatures that a hit throws; all others are moved at once.
bool EntityTeleportSubSystem::TeleportByAction(Creature& creature, const Teleport& teleport) {
    const skillaction* action = SkillModel::GetSkillAction(teleport.actionID);
    if (!action || action->targetBehavior < 1) return false;
    const bool isKicked = teleport.type == byKick;
    if (!isKicked || creature.IsRestats()) creature.StopMainCommand();
    if (isKicked && !creature.IsDead()) creature.DOHitReactAnimation();
    const Metres place(teleport);
    if (isKicked || creature.IsEntityOf(TYPE_MAIN_PLAYER))
        creature.CommandTeleport(place.x, place.z, action->id, action->targetBehavior, teleport.endDir, -1, false);
    else
        creature.TeleportImmediate(teleport.endDir, place.x, place.z, -1, false);
    return true;
}

bool EntityTeleportSubSystem::TeleportByTeleportPoint(Creature& creature, const Teleport& teleport) {
    creature.StopMainCommand();
    const Metres place(teleport);
    if (creature.IsEntityOf(TYPE_MAIN_PLAYER) && creature.hasActor() && creature.actor()->IsBodyReady()) {
        const teleportconfig* point = SceneModel::Teleportconfig().Get(teleport.actionID);
        const bool isDisguised = creature.GetAttrInt(actor_def::P_CHANGE_MODELID) != 0;
        if (!point && !isDisguised) return false;
        if (point && isDisguised && point->changebehaviorid != 0)
            return creature.CommandTeleport(place.x, place.z, 0, point->changebehaviorid, teleport.endDir, -1, false);
        if (point && point->behaviorid != 0)
            return creature.CommandTeleport(place.x, place.z, teleport.actionID, point->behaviorid, teleport.endDir, -1,
                                            true);
    }
    PlaceAtOnce(creature, teleport);
    return true;
}

}  // namespace client
