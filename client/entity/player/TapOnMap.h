// Handles a tap on the map: selects an enemy as target, or walks to any other creature or to a place on the ground.
#pragma once

#include "client/entity/player/PlayerAvatarControl.h"

namespace client {

class PlayerAvatar;

// `object` is the object that was hit; null if the tap only hit the ground plane. Without `mayWalk` the tap only
// selects.
void Tap(PlayerAvatar& player, const Vec3& point, SceneObject* object, const PlayerAvatarControl::TouchFilter& filter,
         bool mayWalk);

}  // namespace client
