// What maps in windows know of the hero's walk and of the ground, and how they send him somewhere.
//
//     if (HeroWay::IsWalking()) Draw(HeroWay::CornersAhead());
//     HeroWay::GoTo({62, 54});                    // the scripts decide how
//
// `entity/player` answers for the walk; without it nobody walks.
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"
#include "engine/math/Vec.h"

namespace client {

class IHeroWalk {
public:
    virtual ~IHeroWalk() = default;
    // There are corners ahead, and he moves.
    virtual bool IsWalking() const { return false; }
    virtual std::vector<Vec3> CornersAhead() const { return {}; }
    virtual void GoTo(const Vec2& place) {}
    // A creature by its number; none once it is gone.
    virtual Transform* Find(int creatureId) const { return nullptr; }
};

class HeroWay {
public:
    static inline std::unique_ptr<IHeroWalk> walk = std::make_unique<IHeroWalk>();  // never none
    static bool IsWalking() { return walk->IsWalking(); }
    static std::vector<Vec3> CornersAhead() { return walk->CornersAhead(); }
    static void GoTo(const Vec2& place) { walk->GoTo(place); }
    static Transform* Find(int creatureId) { return walk->Find(creatureId); }

    // Whether the map's grid knows the place as one where one can walk.
    static bool IsOnGrid(const Vec2& place);
    static Vec3 Ground(const Vec2& place);
    static int SceneId();  // of the present map
};

}  // namespace client
