// Physics queries: rays, sweeps and overlaps against all enabled colliders.
//
//     RaycastHit hit;
//     if (Physics::Raycast({eye, forward}, 1000, hit, 1 << Layers::Number("WALL"))) Stop(hit.point);
//
// Transforms that were moved and colliders that were enabled or disabled earlier in the frame are taken into account.
// Each collider gives one hit, the nearest. Main thread only.
#pragma once

#include "engine/core/Object.h"
#include "engine/math/Shapes.h"

namespace engine {

class Collider;
class World;

struct RaycastHit {
    Vec3 point, normal;
    float distance = 0;
    Ref<Collider> collider;
};

class Physics {
public:
    static constexpr int allLayers = -1;

    static void Install(World& world);  // registers the collider types

    // Finds the nearest hit.
    static bool Raycast(const Ray& ray, float maxDistance, RaycastHit& hit, int layerMask = allLayers);
    // Finds all hits, farthest first, so that for a ray from above the last hit of a kind is the topmost surface.
    // Writes them into the caller's buffer and returns their number; if there are too many, the nearest are kept.
    static int RaycastInto(const Ray& ray, float maxDistance, std::span<RaycastHit> hits, int layerMask = allLayers);
    static std::vector<RaycastHit> RaycastAll(const Ray& ray, float maxDistance, int layerMask = allLayers);

    static std::vector<Collider*> OverlapSphere(const Vec3& center, float radius, int layerMask = allLayers);

    // Moves a box along a direction and finds the first hit. Ignores what the box touches at its start.
    static bool BoxCast(const Vec3& center, const Vec3& halfExtents, const Vec3& direction, const Quat& rotation,
                        float maxDistance, RaycastHit& hit, int layerMask = allLayers);
    // Finds all hits, nearest first. What the box touches at its start has distance 0.
    static std::vector<RaycastHit> BoxCastAll(const Vec3& center, const Vec3& halfExtents, const Vec3& direction,
                                              const Quat& rotation, float maxDistance, int layerMask = allLayers);

private:
    friend class Collider;
    static void Sync();
};

}  // namespace engine
