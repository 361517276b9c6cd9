// Sets which creature is the local player's, finds touched positions near it, and sets the camera's distance.
#include "client/entity/player/PlayerAvatarControl.h"

#include "client/actor/model/PoseHeightOffset.h"
#include "client/entity/control/FindCreature.h"
#include "client/entity/hudrules/HUDCanvasConditionConfig.h"
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/models/PlayerAvatarModel.h"
#include "client/entity/world/EntityBuffManager.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/contracts/MapCameraLocator.h"
#include "client/net/NetBitStream.h"
#include "client/scene/camera/CameraDampingCurve.h"
#include "engine/core/Attempt.h"

namespace client {

// ---- identity

int PlayerAvatarControl::GetPlayerJob() {
    const ICreature* player = LocalPlayer::creature();
    auto* record = player ? dynamic_cast<const actor_attr*>(player->EntityAttr()) : nullptr;
    return record ? record->job() : -1;
}

void PlayerAvatarControl::SetPlayerAvatar(ICreature* avatar) {
    if (const ICreature* before = LocalPlayer::creature(); before && before != avatar)
        EntityBuffManager::Instance().OnClearBuff(before->handle(), true);
    ForgetSteering();
    LocalPlayer::SetCreature(avatar);
    LocalPlayer::SetTransform(avatar ? avatar->thisTransform() : nullptr);
    _s_PlayerHandle = avatar ? avatar->handle() : 0;
    NetBitStream::debugInfo = avatar ? fmt::format("[actorID={}]", avatar->entityID()) : "";
    if (!avatar) return;
    const int64_t playerID = avatar->entityID();
    if (EntityManager* world = EntityManager::Instance()) {
        for (auto& [handle, creature] : world->entities())
            // The player's own pets always have the same camp, and their AI would stop.
            if (creature && !creature->IsEntityOf(TYPE_MAIN_PLAYER) && !creature->IsEntityOf(TYPE_PLAYER_PET))
                Attempt("the camp of an entity", [&] {
                    creature->InitAIProperty();
                    creature->InitCampOfType();
                });
    }
    HUDCanvasConditionConfig::MarkAll();
    Attempt("a listener to the player's creation", [&] { onPlayerCreated.Fire(playerID); });
}

void PlayerAvatarControl::Reset() {
    SetPlayerAvatar(nullptr);
    MsgDispatcher::SendMessage(GlobalEventType::EVT_PLAYER_DESTORYED);
}

void PlayerAvatarControl::EnterMode() {
    MsgDispatcher::AddEventListener(GlobalEventType::GAMELOGIC_ENTITY_COLLECTABLE, {OnEntityCollectable, {}});
}

void PlayerAvatarControl::LeaveMode() {
    Reset();
    DestroyGotoEffect();
    MsgDispatcher::RemoveEventListener(GlobalEventType::GAMELOGIC_ENTITY_COLLECTABLE, {OnEntityCollectable, {}});
}

// Remembers the entity that the player can collect now. Arguments: the entity's handle, and whether it can be
// collected.
void PlayerAvatarControl::OnEntityCollectable(const std::vector<Variant>& args) {
    const bool isCollectable = args.size() > 1 && args[1].As<bool>();
    const int64_t handle = isCollectable ? args[0].As<int64_t>() : 0;
    PlayerAvatarModel::Instance().InteractableEntity = FindCreature(handle) ? handle : 0;
}

// ---- where a ray meets the plane at the player's feet

bool PlayerAvatarControl::GetTouchPosition(const Ray& ray, Vec3& point) {
    point = Vec3::zero;
    const EntityManager* world = EntityManager::Instance();
    return world && LocalPlayer::transform() && world->GetTouchPosition(*LocalPlayer::transform(), ray, point);
}
bool PlayerAvatarControl::GetTouchDirection(const Ray& ray, Vec3& direction) {
    Vec2 way;
    const EntityManager* world = EntityManager::Instance();
    const bool isHit =
        world && LocalPlayer::transform() && world->GetTouchDirection(*LocalPlayer::transform(), ray, way);
    direction = isHit ? Vec3{way.x, 0, way.y} : Vec3::zero;
    return isHit;
}

// ---- the camera keeps more distance while the player rides or takes a pose that needs more room

void PlayerAvatarControl::SetMapCameraDistanceOffset(float distance) {
    if (IMapCamera* camera = MapCameraLocator::mapCamera()) camera->SetDistanceOffset(distance);
}

void PlayerAvatarControl::SetMapCameraDampingThenRestore(const PoseHeightOffsetScriptableObject* offset) {
    auto* damping =
        offset ? dynamic_cast<CineMapCameraDampingCurveScriptableObject*>(offset->cameraDampConfig.get()) : nullptr;
    IMapCamera* camera = MapCameraLocator::mapCamera();
    if (camera && damping && damping->isEnable()) camera->SetCameraDampingThenRestore(damping);
}

}  // namespace client
