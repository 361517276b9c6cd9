// Where one can walk.
//
//     NavPath path;                                             // reusable
//     if (Navigation::CalculatePath(hero, goal, path)) Follow(path.corners);
//     NavHit hit;
//     if (Navigation::Raycast(hero, ahead, hit)) ahead = hit.position;     // blocked
//
// Masks name areas by bits; all by default. Main thread.
#pragma once

#include "engine/core/Component.h"
#include "engine/math/Vec.h"
#include "engine/navigation/NavMeshData.h"

namespace engine {

class World;

struct NavHit {
    Vec3 position, normal;  // the normal is horizontal and points from the edge into the mesh
    float distance = 0;
    int mask = 0;  // the area's bit; 0 off the mesh
    bool hit = false;
};

enum class NavPathStatus { Complete = 0, Partial = 1, Invalid = 2 };
BOOST_DESCRIBE_ENUM(NavPathStatus, Complete, Partial, Invalid)

class NavPath {
public:
    NavPathStatus status = NavPathStatus::Invalid;
    std::vector<Vec3> corners;
    // Into the caller's buffer; answers how many fitted.
    int GetCorners(std::span<Vec3> into) const;
    void Clear() {
        status = NavPathStatus::Invalid;
        corners.clear();
    }
};

class Navigation {
public:
    static constexpr int allAreas = -1;

    static void Install(World& world);
    // The mesh of one scene; it goes with the scene when its owner removes it.
    static int Add(const NavMeshData& data);
    static void Remove(int id);
    static void Clear();

    // The nearest point of the mesh within a distance.
    static bool SamplePosition(const Vec3& point, NavHit& hit, float maxDistance, int areaMask = allAreas);
    // Straight over the mesh. True when blocked; the hit tells where it ended in either case.
    static bool Raycast(const Vec3& from, const Vec3& to, NavHit& hit, int areaMask = allAreas);
    static bool FindClosestEdge(const Vec3& point, NavHit& hit, int areaMask = allAreas);
    // True when complete or partial. False and no corners when start or end is off the mesh.
    static bool CalculatePath(const Vec3& from, const Vec3& to, NavPath& path, int areaMask = allAreas);
};

// A box that cuts a hole into the mesh while it is enabled, wherever it moves. The rest only keeps its values.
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
