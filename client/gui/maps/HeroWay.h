// What the maps in windows know about the local player's path and about the ground, and how they send the player
// somewhere.
//
//     if (HeroWay::IsWalking()) Draw(HeroWay::CornersAhead());
//     HeroWay::GoTo({62, 54});                    // the scripts decide how
//
// `figures/windows` implements IHeroWalk. Without it, the player never walks.
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"
#include "engine/math/Vec.h"

namespace client {

class IHeroWalk {
public:
    virtual ~IHeroWalk() = default;
    // Returns whether the player is following a path and hasn't reached its last corner yet.
    virtual bool IsWalking() const { return false; }
    virtual std::vector<Vec3> CornersAhead() const { return {}; }
    virtual void GoTo(const Vec2& place) {}
    // Returns the creature with this id, or null if it is gone.
    virtual Transform* Find(int creatureId) const { return nullptr; }
};

class HeroWay {
public:
    // the implementation by `figures/windows`, or the default, which never walks; never null
    static inline std::unique_ptr<IHeroWalk> walk = std::make_unique<IHeroWalk>();
    static bool IsWalking() { return walk->IsWalking(); }
    static std::vector<Vec3> CornersAhead() { return walk->CornersAhead(); }
    static void GoTo(const Vec2& place) { walk->GoTo(place); }
    static Transform* Find(int creatureId) { return walk->Find(creatureId); }

    // Returns whether the place is walkable according to the map's grid.
    static bool IsOnGrid(const Vec2& place);
    static Vec3 Ground(const Vec2& place);
    static int SceneId();  // returns the id of the current map
};

}  // namespace client
