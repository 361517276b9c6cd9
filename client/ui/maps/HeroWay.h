// What maps in windows know of the hero's walk and of the ground, and how they send him somewhere. The one place of
// this room that reaches into the rooms above.
//
//     if (HeroWay::IsWalking()) Draw(HeroWay::CornersAhead());
//     HeroWay::GoTo({62, 54});                    // the scripts decide how
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"
#include "engine/math/Vec.h"

namespace client {

class HeroWay {
public:
    // There are corners ahead, and he moves.
    static bool IsWalking();
    static std::vector<Vec3> CornersAhead();
    static void GoTo(const Vec2& place);

    // A creature by its number; none once it is gone.
    static Transform* Find(int creatureId);

    // Whether the map's grid knows the place as one where one can walk.
    static bool IsOnGrid(const Vec2& place);
    static Vec3 Ground(const Vec2& place);
    static int SceneId();  // of the present map
};

}  // namespace client
