// Raycasts: walks Bullet's tree of boxes from near to far, and tests the shapes in it exactly.
#include "engine/core/SceneObject.h"
#include "engine/physics/BoxPairs.h"
#include "engine/physics/Collider.h"
#include "engine/physics/MeshRays.h"
#include "engine/physics/Physics.h"
#include "engine/physics/ShapeHits.h"

namespace engine {
namespace {

struct BodyHit : SurfaceHit {
    const btCollisionObject* body = nullptr;
};

// The part of a ray inside the occupied space: a ray that starts high in the sky would lose its precision on the way.
struct NearRay {
    Vec3 origin, direction, inverse;
    double skipped = 0;  // the distance from the start of the whole ray to `origin`
    float length = 0;

    NearRay(const Ray& ray, float maxDistance) : direction(ray.direction.normalized()), inverse(InverseOf(direction)) {
        btVector3 low, high;
        collisionWorld().getBroadphase()->getBroadphaseAabb(low, high);
        const Bounds space = Bounds::MinMax(FromBullet(low), FromBullet(high));
        const Vec3 way = space.center - ray.origin;
        const double along = double(way.x) * direction.x + double(way.y) * direction.y + double(way.z) * direction.z;
        skipped = std::max(0.0, along - double(space.extents.length()) - 1);
        origin = ray.origin + direction * float(skipped);
        length = direction == Vec3::zero ? -1 : float(std::min(double(maxDistance), 1e9) - skipped);
    }
    RaycastHit Told(const BodyHit& hit) const {
        return {origin + direction * hit.distance, hit.normal, float(skipped + hit.distance), &ColliderOf(*hit.body)};
    }
};

bool EnterShape(const btCollisionShape& shape, const Vec3& origin, const Vec3& direction, float length,
                SurfaceHit& hit) {
    switch (shape.getShapeType()) {
        case BOX_SHAPE_PROXYTYPE:
            return EnterBox(FromBullet(static_cast<const btBoxShape&>(shape).getHalfExtentsWithMargin()), origin,
                            direction, hit);
        case SPHERE_SHAPE_PROXYTYPE:
            return EnterSphere(static_cast<const btSphereShape&>(shape).getRadius(), origin, direction, hit);
        case CAPSULE_SHAPE_PROXYTYPE: {
            const auto& capsule = static_cast<const btCapsuleShape&>(shape);
            return EnterCapsule(capsule.getUpAxis(), capsule.getHalfHeight(), capsule.getRadius(), origin, direction,
                                hit);
        }
        default:
            return EnterMesh(static_cast<const btScaledBvhTriangleMeshShape&>(shape), origin, direction, length, hit);
    }
}

// Finds the first place where the ray enters the body, at most `length` away.
bool Enter(const btCollisionObject& body, const NearRay& ray, float length, BodyHit& hit) {
    const btTransform& place = body.getWorldTransform();
    const btVector3 origin = place.invXform(ToBullet(ray.origin)),
                    direction = ToBullet(ray.direction) * place.getBasis();
    if (!EnterShape(*body.getCollisionShape(), FromBullet(origin), FromBullet(direction), length, hit) ||
        hit.distance > length)
        return false;
    hit.normal = FromBullet(place.getBasis() * ToBullet(hit.normal));
    hit.body = &body;
    return true;
}

BoxPairs::Float4 ToFloat4(const btVector3& v) {
    BoxPairs::Float4 four;
    std::memcpy(&four, v.m_floats, sizeof four);
    return four;
}

// Calls `visit` for the bodies whose boxes the ray passes, roughly from near to far. `visit` may shorten `limit`.
template <class Visit>
void Walk(const NearRay& ray, const float& limit, Visit visit) {
    struct Place {
        const btDbvtNode* node;
        float enter;
    };
    static std::vector<Place> ahead;  // a stack: its last element is the next node to visit
    ahead.clear();
    const BoxPairs pairs(ray.origin, ray.inverse);
    auto test = [&](const btDbvtNode& a, const btDbvtNode& b) {
        return pairs.Test(ToFloat4(a.volume.Mins()), ToFloat4(a.volume.Maxs()), ToFloat4(b.volume.Mins()),
                          ToFloat4(b.volume.Maxs()));
    };
    for (const btDbvt& tree : static_cast<btDbvtBroadphase*>(collisionWorld().getBroadphase())->m_sets)
        if (const btDbvtNode* root = tree.m_root)
            if (const BoxPairs::Passes passes = test(*root, *root); passes.Reaches(0, limit))
                ahead.push_back({root, passes.enter[0]});
    while (!ahead.empty()) {
        const auto [start, enter] = ahead.back();
        ahead.pop_back();
        if (enter > limit) continue;
        const btDbvtNode* node = start;
        while (node && node->isinternal()) [[likely]] {
            const btDbvtNode *left = node->childs[0], *right = node->childs[1];
            const BoxPairs::Passes passes = test(*left, *right);
            const bool isLeft = passes.Reaches(0, limit), isRight = passes.Reaches(1, limit);
            if (isLeft && isRight) {
                const bool isRightNearer = passes.enter[1] < passes.enter[0];
                ahead.push_back({isRightNearer ? left : right, passes.enter[isRightNearer ? 0 : 1]});
                node = isRightNearer ? right : left;
            } else {
                node = isLeft ? left : isRight ? right : nullptr;
            }
        }
        if (node)
            visit(*static_cast<const btCollisionObject*>(
                static_cast<const btBroadphaseProxy*>(node->data)->m_clientObject));
    }
}

// Returns the hits, farthest first. Valid until the next call.
std::vector<BodyHit>& AllHits(const NearRay& ray, int layerMask) {
    static std::vector<BodyHit> hits;
    hits.clear();
    Walk(ray, ray.length, [&](const btCollisionObject& body) {
        if (BodyHit hit; OnLayers(body, layerMask) && Enter(body, ray, ray.length, hit)) hits.push_back(hit);
    });
    std::sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return a.distance > b.distance; });
    return hits;
}

}  // namespace

bool Physics::Raycast(const Ray& ray, float maxDistance, RaycastHit& hit, int layerMask) {
    Sync();
    const NearRay near(ray, maxDistance);
    float nearest = near.length;
    BodyHit found;
    Walk(near, nearest, [&](const btCollisionObject& body) {
        BodyHit next;
        if (!OnLayers(body, layerMask) || !Enter(body, near, nearest, next)) return;
        found = next;
        nearest = next.distance;
    });
    if (!found.body) return false;
    hit = near.Told(found);
    return true;
}

int Physics::RaycastInto(const Ray& ray, float maxDistance, std::span<RaycastHit> into, int layerMask) {
    Sync();
    const NearRay near(ray, maxDistance);
    const std::vector<BodyHit>& hits = AllHits(near, layerMask);
    const size_t count = std::min(hits.size(), into.size());
    for (size_t i = 0; i < count; ++i) into[i] = near.Told(hits[hits.size() - count + i]);
    return int(count);
}

std::vector<RaycastHit> Physics::RaycastAll(const Ray& ray, float maxDistance, int layerMask) {
    Sync();
    const NearRay near(ray, maxDistance);
    std::vector<RaycastHit> all;
    for (const BodyHit& hit : AllHits(near, layerMask)) all.push_back(near.Told(hit));
    return all;
}

bool Collider::Raycast(const Ray& ray, float maxDistance, RaycastHit& hit) const {
    Physics::Sync();
    if (!shape_) return false;
    const NearRay near(ray, maxDistance);
    BodyHit found;
    if (!Enter(*body_, near, near.length, found)) return false;
    hit = near.Told(found);
    return true;
}

}  // namespace engine
