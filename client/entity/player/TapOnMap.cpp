#include "client/entity/player/TapOnMap.h"

#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/player/PlayerInput.h"
#include "client/frame/config/SceneDefault.h"
#include "client/render/quality/SavePowerModeSet.h"

namespace client {
namespace {

// Selects the tapped creature or lets the player walk to it. Returns true if the player walks there, or already was on
// the way.
bool TapCreature(PlayerAvatar& player, Creature& creature, const PlayerAvatarControl::TouchFilter& filter,
                 bool mayWalk) {
    if (&creature == &player) {
        player.OnEntityEvent(eEntityEvent::eChooseCantAtkTarget);
    } else if (EntityDefines::IsEnemy(player.campValue(), creature.campValue())) {
        PlayerAvatarControl::OnSelectTarget(&creature);
    } else if (filter.contains(creature.entityType())) {
        PlayerAvatarControl::OnSelectTarget(&creature);
        player.OnEntityEvent(eEntityEvent::eChooseCantAtkTarget);
    } else if (Vec3 beside; mayWalk && creature.GetNearestPosition(player, 0, beside) >= 0) {
        return player.IsWalkingTo(beside, EntityDefines::EPSILON_SQR_LOOSE) ||
               PlayerAvatarControl::CallWalkCommand(beside, true, true);
    }
    return false;
}

}  // namespace

void Tap(PlayerAvatar& player, const Vec3& point, SceneObject* object, const PlayerAvatarControl::TouchFilter& filter,
         bool mayWalk) {
    if (SavePowerModeSet::isSaveMode) return;
    mayWalk = mayWalk && PlayerInput::isCanOperate();
    bool walks = false;
    if (object && object->layer() == SceneDefault::LAYER_ACTOR) {
        auto* creature = object->GetComponentInParent<Creature>();
        walks = creature && creature->IsSelectable() && TapCreature(player, *creature, filter, mayWalk);
    } else {
        walks = mayWalk && PlayerAvatarControl::CallWalkCommand(point, true, true);
    }
    if (!walks) PlayerAvatarControl::StopGotoEffect();
}

}  // namespace client
