// Boxes moved along a direction, by the library's own sweep.
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionWorld.h"
#include "engine/physics/Physics.h"

namespace engine {
namespace {

// Far away a sweep loses its precision; only the piece inside the occupied space is cast.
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

struct SweepResults : btCollisionWorld::ConvexResultCallback {
    struct Hit {
        const btCollisionObject* body;
        float fraction;
        btVector3 normal, point;
    };
    int layerMask;
    std::vector<Hit>& hits;

    SweepResults(int layerMask, std::vector<Hit>& hits) : layerMask(layerMask), hits(hits) {}
    bool needsCollision(btBroadphaseProxy* proxy) const override {
        return OnLayers(*static_cast<const btCollisionObject*>(proxy->m_clientObject), layerMask);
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
    std::vector<SweepResults::Hit>& hits;  // nearest first, good until the next one
    float length = 0, skipped = 0;

    BoxSweep(Vec3 center, const Vec3& halfExtents, const Vec3& direction, const Quat& rotation, float maxDistance,
             int layerMask)
        : hits(Buffer()), length(std::min(maxDistance, 1e9f)) {
        const Vec3 along = direction.normalized();
        if (!ClipToWorld(center, along, length, halfExtents.length(), skipped)) return;
        btBoxShape box(ToBullet(halfExtents));
        SweepResults results(layerMask, hits);
        collisionWorld().convexSweepTest(&box, btTransform(ToBullet(rotation), ToBullet(center)),
                                         btTransform(ToBullet(rotation), ToBullet(center + along * length)), results);
        std::sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return a.fraction < b.fraction; });
    }
    RaycastHit Told(const SweepResults::Hit& hit) const {
        const bool touches = skipped == 0 && hit.fraction <= 0;
        return {FromBullet(hit.point), FromBullet(hit.normal).normalized(),
                touches ? 0 : skipped + hit.fraction * length, &ColliderOf(*hit.body)};
    }
    static std::vector<SweepResults::Hit>& Buffer() {
        static std::vector<SweepResults::Hit> buffer;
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
    for (const SweepResults::Hit& hit : sweep.hits) all.push_back(sweep.Told(hit));
    return all;
}

int Physics::BoxCastInto(const Vec3& center, const Vec3& halfExtents, const Vec3& direction, const Quat& rotation,
                         float maxDistance, std::span<RaycastHit> into, int layerMask) {
    Sync();
    const BoxSweep sweep(center, halfExtents, direction, rotation, maxDistance, layerMask);
    const size_t count = std::min(sweep.hits.size(), into.size());
    for (size_t i = 0; i < count; ++i) into[i] = sweep.Told(sweep.hits[i]);
    return int(count);
}

bool Physics::BoxCast(const Vec3& center, const Vec3& halfExtents, const Vec3& direction, const Quat& rotation,
                      float maxDistance, RaycastHit& hit, int layerMask) {
    Sync();
    const BoxSweep sweep(center, halfExtents, direction, rotation, maxDistance, layerMask);
    for (const SweepResults::Hit& each : sweep.hits) {
        const RaycastHit told = sweep.Told(each);
        if (told.distance <= 0) continue;
        hit = told;
        return true;
    }
    return false;
}

}  // namespace engine
