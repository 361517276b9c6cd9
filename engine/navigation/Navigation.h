// Finds paths and walkable places on the navigation meshes.
//
//     NavPath path;                                             // reusable
//     if (Navigation::CalculatePath(position, goal, path)) Follow(path.corners);
//     NavHit hit;
//     if (Navigation::Raycast(position, ahead, hit)) ahead = hit.position;     // blocked
//
// Masks select areas by one bit for each; all by default. Main thread only.
#pragma once

#include "engine/core/Component.h"
#include "engine/math/Vec.h"
#include "engine/navigation/NavMeshData.h"

namespace engine {

class WalkMesh;
class World;

struct NavHit {
    // `normal` is that of the edge that was found or hit: horizontal, and pointing into the mesh. For SamplePosition,
    // it points up.
    Vec3 position, normal;
    float distance = 0;
    int mask = 0;  // the bit of the area in which the position lies; 0 outside the mesh
    bool hit = false;
};

enum class NavPathStatus { Complete = 0, Partial = 1, Invalid = 2 };
BOOST_DESCRIBE_ENUM(NavPathStatus, Complete, Partial, Invalid)

class NavPath {
public:
    NavPathStatus status = NavPathStatus::Invalid;
    std::vector<Vec3> corners;
    void Clear() {
        status = NavPathStatus::Invalid;
        corners.clear();
    }
};

class Navigation {
public:
    static constexpr int allAreas = -1;

    static void Install(World& world);
    // Adds the mesh of one scene and returns its id. The owner removes it when the scene is unloaded.
    static int Add(const NavMeshData& data);
    static int Add(std::shared_ptr<WalkMesh> mesh);
    static void Remove(int id);
    static void Clear();

    // Finds the nearest point of the mesh within a distance.
    static bool SamplePosition(const Vec3& point, NavHit& hit, float maxDistance, int areaMask = allAreas);
    // Moves straight over the mesh. Returns true if the way is blocked; in either case `hit` tells where the move
    // ended.
    static bool Raycast(const Vec3& from, const Vec3& to, NavHit& hit, int areaMask = allAreas);
    static bool FindClosestEdge(const Vec3& point, NavHit& hit, int areaMask = allAreas);
    // Finds a path and returns true, even if it leads only a part of the way. Returns false, without corners, if start
    // or end is off the mesh.
    static bool CalculatePath(const Vec3& from, const Vec3& to, NavPath& path, int areaMask = allAreas);
};

// A box that cuts a hole into the mesh while it is enabled, wherever it moves. The carving fields are stored, but have
// no effect.
class NavMeshObstacle : public Component {
public:
    Vec3 center, size = Vec3::one;
    bool carving = true, carveOnlyStationary = true;
    float carvingMoveThreshold = 0.1f, carvingTimeToStationary = 0.5f;

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(NavMeshObstacle, (Component),
                         (center, size, carving, carveOnlyStationary, carvingMoveThreshold, carvingTimeToStationary),
                         (), ())
};

}  // namespace engine
