// Box casts: moves a box along a direction by Bullet's own sweep.
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionWorld.h"
#include "engine/physics/Physics.h"

namespace engine {
namespace {

// Limits a sweep to the occupied space, since sweeps over long distances lose precision.
bool ClipToWorld(Vec3& from, const Vec3& direction, float& length, float reach, float& skipped) {
    btVector3 low, high;
    collisionWorld().getBroadphase()->getBroadphaseAabb(low, high);
    Bounds space = Bounds::MinMax(FromBullet(low), FromBullet(high));
    space.Expand(2 * reach + 2);
    skipped = 0;
    float enter;
    if (!space.IntersectRay({from, direction}, &enter)) return false;
    if (enter > 0) {
        if (enter > length) return false;
        skipped = enter;
        from += direction * enter;
        length -= enter;
    }
    length = std::min(length, space.size().length());
    return true;
}

struct Hit {
    const btCollisionObject* body;
    float fraction;
    btVector3 normal, point;
};

// Finds the bodies that the box touches before it moves, since Bullet's sweep misses many of them.
struct Touched : btCollisionWorld::ContactResultCallback {
    int layerMask;
    std::vector<Hit>& hits;

    Touched(int layerMask, std::vector<Hit>& hits) : layerMask(layerMask), hits(hits) {}
    bool needsCollision(btBroadphaseProxy* proxy) const override {
        return OnLayers(*static_cast<const btCollisionObject*>(proxy->m_clientObject), layerMask);
    }
    btScalar addSingleResult(btManifoldPoint& contact, const btCollisionObjectWrapper* first, int, int,
                             const btCollisionObjectWrapper* second, int, int) override {
        if (contact.getDistance() > 0) return 0;
        // only the cast box has no user pointer
        const bool isFirst = first->getCollisionObject()->getUserPointer() != nullptr;
        const btCollisionObject* body = (isFirst ? first : second)->getCollisionObject();
        const btVector3 normal = isFirst ? -contact.m_normalWorldOnB : contact.m_normalWorldOnB;
        const btVector3& point = isFirst ? contact.getPositionWorldOnA() : contact.getPositionWorldOnB();
        if (hits.empty() || hits.back().body != body) hits.push_back({body, 0, normal, point});
        return 0;
    }
};

struct SweepResults : btCollisionWorld::ConvexResultCallback {
    int layerMask;
    std::vector<Hit>& hits;
    const size_t touched;  // the number of hits that `Touched` has found

    SweepResults(int layerMask, std::vector<Hit>& hits) : layerMask(layerMask), hits(hits), touched(hits.size()) {}
    bool needsCollision(btBroadphaseProxy* proxy) const override {
        const auto* body = static_cast<const btCollisionObject*>(proxy->m_clientObject);
        return OnLayers(*body, layerMask) && std::none_of(hits.begin(), hits.begin() + ptrdiff_t(touched),
                                                          [&](const Hit& hit) { return hit.body == body; });
    }
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool inWorldSpace) override {
        btVector3 normal = result.m_hitNormalLocal;
        if (!inWorldSpace) normal = result.m_hitCollisionObject->getWorldTransform().getBasis() * normal;
        Hit hit{result.m_hitCollisionObject, result.m_hitFraction, normal, result.m_hitPointLocal};
        if (!hits.empty() && hits.back().body == hit.body) {
            if (hit.fraction < hits.back().fraction) hits.back() = hit;
        } else {
            hits.push_back(hit);
        }
        return 1;
    }
};

struct BoxSweep {
    std::vector<Hit>& hits;  // nearest first; valid until the next sweep
    float length = 0, skipped = 0;

    BoxSweep(Vec3 center, const Vec3& halfExtents, const Vec3& direction, const Quat& rotation, float maxDistance,
             int layerMask)
        : hits(Buffer()), length(std::min(maxDistance, 1e9f)) {
        const Vec3 along = direction.normalized();
        if (!ClipToWorld(center, along, length, halfExtents.length(), skipped)) return;
        btBoxShape box(ToBullet(halfExtents));
        btCollisionObject start;
        start.setCollisionShape(&box);
        start.setWorldTransform(btTransform(ToBullet(rotation), ToBullet(center)));
        if (skipped == 0) {
            Touched touched(layerMask, hits);
            collisionWorld().contactTest(&start, touched);
        }
        SweepResults results(layerMask, hits);
        collisionWorld().convexSweepTest(&box, start.getWorldTransform(),
                                         btTransform(ToBullet(rotation), ToBullet(center + along * length)), results);
        std::stable_sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return a.fraction < b.fraction; });
    }
    RaycastHit Told(const Hit& hit) const {
        const bool touches = skipped == 0 && hit.fraction <= 0;
        return {FromBullet(hit.point), FromBullet(hit.normal).normalized(),
                touches ? 0 : skipped + hit.fraction * length, &ColliderOf(*hit.body)};
    }
    static std::vector<Hit>& Buffer() {
        static std::vector<Hit> buffer;
        buffer.clear();
        return buffer;
    }
};

}  // namespace

std::vector<RaycastHit> Physics::BoxCastAll(const Vec3& center, const Vec3& halfExtents, const Vec3& direction,
                                            const Quat& rotation, float maxDistance, int layerMask) {
    Sync();
    const BoxSweep sweep(center, halfExtents, direction, rotation, maxDistance, layerMask);
    std::vector<RaycastHit> all;
    for (const Hit& hit : sweep.hits) all.push_back(sweep.Told(hit));
    return all;
}

bool Physics::BoxCast(const Vec3& center, const Vec3& halfExtents, const Vec3& direction, const Quat& rotation,
                      float maxDistance, RaycastHit& hit, int layerMask) {
    Sync();
    const BoxSweep sweep(center, halfExtents, direction, rotation, maxDistance, layerMask);
    for (const Hit& each : sweep.hits) {
        const RaycastHit told = sweep.Told(each);
        if (told.distance <= 0) continue;
        hit = told;
        return true;
    }
    return false;
}

}  // namespace engine
