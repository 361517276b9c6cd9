// Where the local player's creature stands, for those who go by it and know no creatures: the map streams around it,
// triggers wait for it, the camera follows it.
//
//     if (Transform* hero = LocalPlayer::transform()) LoadAround(hero->position());
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"

namespace client {

class LocalPlayer {
public:
    // None until the player has entered the world, and after leaving it.
    static Transform* transform() { return transform_.get(); }
    static void SetTransform(Transform* transform) { transform_ = transform; }

private:
    static inline Ref<Transform> transform_;
};

}  // namespace client
