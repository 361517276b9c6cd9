// What a tap on the map means: an enemy becomes the target, the player walks to anybody else, and to a place on the
// ground.
#pragma once

#include "client/entity/player/PlayerAvatarControl.h"

namespace client {

class PlayerAvatar;

// `object` is what the finger met; none but the ground. Without `mayWalk` it only selects.
void Tap(PlayerAvatar& player, const Vec3& point, SceneObject* object, const PlayerAvatarControl::TouchFilter& filter,
         bool mayWalk);

}  // namespace client
