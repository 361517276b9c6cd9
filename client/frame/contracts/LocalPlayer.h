// The local player's creature and its transform, for lower layers: the map streams around it, triggers wait for it, and
// the camera follows it.
//
//     if (Transform* hero = LocalPlayer::transform()) LoadAround(hero->position());
//     if (const ICreature* player = LocalPlayer::creature()) hidden = player->IsEnemy(monster);
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"

namespace client {

class ICreature;

class LocalPlayer {
public:
    // `transform` and `creature` return null before the player has entered the world and after leaving it.
    static Transform* transform() { return transform_.get(); }
    static void SetTransform(Transform* transform) { transform_ = transform; }
    static ICreature* creature() { return creature_.get(); }
    static void SetCreature(const Ref<ICreature>& creature) { creature_ = creature; }

private:
    static inline Ref<Transform> transform_;
    static inline Ref<ICreature> creature_;
};

}  // namespace client
