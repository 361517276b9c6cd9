// Frees a creature that is stuck on ground that isn't walkable: moves it to the nearest walkable position up to three
// metres away.
#include "client/entity/creature/Creature.h"
#include "client/entity/modules/NavModule.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/PhysicsUtil.h"

namespace client {

// Returns whether the place is on the navigation mesh. The mesh consists of flat pieces, so on hills it can lie a
// little above or below the creature's feet.
static bool IsOnMesh(Vec3 place) {
    constexpr float highest = 2;
    const Vec2 here = place.xz();
    return MapHelper::SampleCanMove(place, highest) && Distance(here, place.xz()) <= PhysicsUtil::SampleRange;
}

void NavModule::RelocationWhenCurrentPosNotMovable() {
    const Vec3 here = m_Creature.GetPosition3D();
    Vec3 tile;
    if (IsOnMesh(here) || !FindNearbyTile(here.x, here.z, tile)) return;
    LogWarning("Player current position is NOT movable {} set to nearby tile {}", Variant(here).ToText(),
               Variant(tile).ToText());
    m_Creature.SetLocationXZ(tile.x, tile.z);
    m_Creature.SendStopMoveToServer();
}

bool NavModule::FindNearbyTile(float x, float z, Vec3& newPos) {
    // Offsets of the positions to try, nearest ring first. The first walkable one is used, so the order within a ring
    // matters.
    static constexpr std::pair<int8_t, int8_t> s_WalkableTileSearchIndexes[] = {
        {1, 1},   {1, 0},   {0, 1},   {-1, -1}, {1, -1}, {-1, 1},  {0, -1}, {-1, 0},

        {2, 2},   {2, 1},   {1, 2},   {0, 2},   {2, 0},  {2, -2},  {-2, 2}, {-2, -2},
        {-1, 2},  {-2, 1},  {-2, -1}, {1, -2},  {2, -1}, {-1, -2}, {-2, 0}, {0, -2},

        {3, 3},   {3, 2},   {2, 3},   {1, 3},   {3, 1},  {0, 3},   {3, 0},  {-3, 3},
        {3, -3},  {-3, -3}, {-2, -3}, {3, -2},  {-2, 3}, {2, -3},  {-3, 2}, {-3, -2},
        {-3, -1}, {-3, 1},  {1, -3},  {-1, 3},  {3, -1}, {-1, -3}, {-3, 0}, {0, -3}};
    for (auto [dx, dz] : s_WalkableTileSearchIndexes)
        if (MapHelper::SampleCanMove(x + float(dx), z + float(dz), newPos)) return true;
    newPos = Vec3::zero;
    return false;
}

}  // namespace client
