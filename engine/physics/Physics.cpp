#include "engine/physics/Physics.h"

#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionWorld.h"

namespace engine {
namespace {

struct Everything {
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btCollisionWorld world{&dispatcher, &broadphase, &configuration};

    Everything() { world.setForceUpdateAllAabbs(false); }
};

Collider& ColliderOf(const btCollisionObject* body) {
    return *static_cast<Collider*>(body->getUserPointer());
}

bool OnLayers(const btBroadphaseProxy* proxy, int layerMask) {
    Collider& collider = ColliderOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
    return layerMask >> collider.sceneObject().layer() & 1;
}

// A ray from the sky loses its precision on the way; only the piece inside the occupied space is cast.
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

struct RayResults : btCollisionWorld::RayResultCallback {
    struct Hit {
        const btCollisionObject* body;
        float fraction;
        btVector3 normal;
    };
    int layerMask;
    bool nearestOnly;
    std::vector<Hit>& hits;

    RayResults(int layerMask, bool nearestOnly, std::vector<Hit>& hits)
        : layerMask(layerMask), nearestOnly(nearestOnly), hits(hits) {
        m_flags |= btTriangleRaycastCallback::kF_FilterBackfaces;
    }
    bool needsCollision(btBroadphaseProxy* proxy) const override { return OnLayers(proxy, layerMask); }
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool inWorldSpace) override {
        btVector3 normal = result.m_hitNormalLocal;
        if (!inWorldSpace) normal = result.m_collisionObject->getWorldTransform().getBasis() * normal;
        Hit hit{result.m_collisionObject, result.m_hitFraction, normal};
        if (nearestOnly) {
            hits.assign(1, hit);
            return m_closestHitFraction = result.m_hitFraction;
        }
        if (!hits.empty() && hits.back().body == hit.body) {
            if (hit.fraction < hits.back().fraction) hits.back() = hit;
        } else {
            hits.push_back(hit);
        }
        return m_closestHitFraction;  // stays at 1: all are wanted
    }
};

std::vector<RayResults::Hit>& scratch() {
    static std::vector<RayResults::Hit> hits;
    hits.clear();
    return hits;
}

void Cast(Ray ray, float maxDistance, int layerMask, bool nearestOnly, std::vector<RayResults::Hit>& hits,
          float& length, float& skipped) {
    ray.direction = ray.direction.normalized();
    length = std::min(maxDistance, 1e9f);
    if (!ClipToWorld(ray.origin, ray.direction, length, 0, skipped)) return;
    RayResults results(layerMask, nearestOnly, hits);
    collisionWorld().rayTest(ToBullet(ray.origin), ToBullet(ray.origin + ray.direction * length), results);
}

RaycastHit ToHit(const RayResults::Hit& hit, const Ray& ray, float length, float skipped) {
    float distance = skipped + hit.fraction * length;
    return {ray.origin + ray.direction.normalized() * distance, FromBullet(hit.normal).normalized(), distance,
            &ColliderOf(hit.body)};
}

struct SweepResults : btCollisionWorld::ConvexResultCallback {
    struct Hit {
        const btCollisionObject* body;
        float fraction;
        btVector3 normal, point;
    };
    int layerMask;
    std::vector<Hit> hits;

    explicit SweepResults(int layerMask) : layerMask(layerMask) {}
    bool needsCollision(btBroadphaseProxy* proxy) const override { return OnLayers(proxy, layerMask); }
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

struct Touching : btCollisionWorld::ContactResultCallback {
    std::vector<Collider*> found;
    int layerMask;
    explicit Touching(int layerMask) : layerMask(layerMask) {}
    bool needsCollision(btBroadphaseProxy* proxy) const override { return OnLayers(proxy, layerMask); }
    btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
                             const btCollisionObjectWrapper* b, int, int) override {
        const btCollisionObject* body =
            a->getCollisionObject()->getUserPointer() ? a->getCollisionObject() : b->getCollisionObject();
        Collider* collider = &ColliderOf(body);
        if (point.getDistance() <= 0 && (found.empty() || found.back() != collider)) found.push_back(collider);
        return 0;
    }
};

}  // namespace

btCollisionWorld& collisionWorld() {
    static auto* everything = new Everything;
    return everything->world;
}

void Physics::Install(World&) {
    Register<Collider>("engine.Collider");
    Register<BoxCollider>("engine.BoxCollider");
    Register<SphereCollider>("engine.SphereCollider");
    Register<CapsuleCollider>("engine.CapsuleCollider");
    Register<CharacterController>("engine.CharacterController");
    Register<MeshCollider>("engine.MeshCollider");
}

// Only what moved since the last query is touched.
void Physics::Sync() {
    for (const Ref<Transform>& moved : Transform::TakeMoved(Transform::Watcher::Physics)) {
        if (!moved) continue;
        moved->localToWorld();  // read, so that the next move is told
        for (const std::unique_ptr<Component>& component : moved->sceneObject().components()) {
            auto* collider = dynamic_cast<Collider*>(component.get());
            if (!collider || !collider->body_) continue;
            if (moved->lossyScale() == collider->builtScale_)
                collider->shape_ ? collider->Place() : void();
            else
                collider->Rebuild();
        }
    }
}

bool Physics::Raycast(const Ray& ray, float maxDistance, RaycastHit& hit, int layerMask) {
    Sync();
    auto& hits = scratch();
    float length, skipped;
    Cast(ray, maxDistance, layerMask, true, hits, length, skipped);
    if (hits.empty()) return false;
    hit = ToHit(hits[0], ray, length, skipped);
    return true;
}

int Physics::RaycastInto(const Ray& ray, float maxDistance, std::span<RaycastHit> into, int layerMask) {
    Sync();
    auto& hits = scratch();
    float length, skipped;
    Cast(ray, maxDistance, layerMask, false, hits, length, skipped);
    if (hits.size() > into.size())
        std::nth_element(hits.begin(), hits.begin() + ptrdiff_t(into.size()), hits.end(),
                         [](auto& a, auto& b) { return a.fraction < b.fraction; });
    size_t count = std::min(hits.size(), into.size());
    std::sort(hits.begin(), hits.begin() + ptrdiff_t(count), [](auto& a, auto& b) { return a.fraction > b.fraction; });
    for (size_t i = 0; i < count; ++i) into[i] = ToHit(hits[i], ray, length, skipped);
    return int(count);
}

std::vector<RaycastHit> Physics::RaycastAll(const Ray& ray, float maxDistance, int layerMask) {
    Sync();
    auto& hits = scratch();
    float length, skipped;
    Cast(ray, maxDistance, layerMask, false, hits, length, skipped);
    std::stable_sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return a.fraction > b.fraction; });
    std::vector<RaycastHit> all;
    for (const RayResults::Hit& hit : hits) all.push_back(ToHit(hit, ray, length, skipped));
    return all;
}

bool Collider::Raycast(const Ray& ray, float maxDistance, RaycastHit& hit) const {
    Physics::Sync();
    if (!shape_) return false;
    auto& hits = scratch();
    Vec3 from = ray.origin;
    const Vec3 direction = ray.direction.normalized();
    float length = std::min(maxDistance, 1e9f), skipped;
    if (!ClipToWorld(from, direction, length, 0, skipped)) return false;
    RayResults results(Physics::allLayers, true, hits);
    const btQuaternion straight = btQuaternion::getIdentity();
    btCollisionWorld::rayTestSingle(btTransform(straight, ToBullet(from)),
                                    btTransform(straight, ToBullet(from + direction * length)), body_.get(),
                                    shape_.get(), body_->getWorldTransform(), results);
    if (hits.empty()) return false;
    hit = ToHit(hits[0], ray, length, skipped);
    return true;
}

std::vector<Collider*> Physics::OverlapSphere(const Vec3& center, float radius, int layerMask) {
    Sync();
    btSphereShape shape(radius);
    btCollisionObject probe;
    probe.setCollisionShape(&shape);
    probe.setWorldTransform(btTransform(btQuaternion::getIdentity(), ToBullet(center)));
    Touching touching(layerMask);
    collisionWorld().contactTest(&probe, touching);
    return touching.found;
}

std::vector<RaycastHit> Physics::BoxCastAll(const Vec3& center, const Vec3& halfExtents, const Vec3& direction,
                                            const Quat& rotation, float maxDistance, int layerMask) {
    Sync();
    Vec3 from = center, along = direction.normalized();
    float length = std::min(maxDistance, 1e9f), skipped;
    if (!ClipToWorld(from, along, length, halfExtents.length(), skipped)) return {};
    btBoxShape box(ToBullet(halfExtents));
    SweepResults results(layerMask);
    collisionWorld().convexSweepTest(&box, btTransform(ToBullet(rotation), ToBullet(from)),
                                     btTransform(ToBullet(rotation), ToBullet(from + along * length)), results);
    std::stable_sort(results.hits.begin(), results.hits.end(),
                     [](auto& a, auto& b) { return a.fraction < b.fraction; });
    std::vector<RaycastHit> all;
    for (const SweepResults::Hit& hit : results.hits) {
        bool touches = skipped == 0 && hit.fraction <= 0;
        all.push_back({FromBullet(hit.point), FromBullet(hit.normal).normalized(),
                       touches ? 0 : skipped + hit.fraction * length, &ColliderOf(hit.body)});
    }
    return all;
}

bool Physics::BoxCast(const Vec3& center, const Vec3& halfExtents, const Vec3& direction, const Quat& rotation,
                      float maxDistance, RaycastHit& hit, int layerMask) {
    for (const RaycastHit& each : BoxCastAll(center, halfExtents, direction, rotation, maxDistance, layerMask)) {
        if (each.distance <= 0) continue;
        hit = each;
        return true;
    }
    return false;
}

}  // namespace engine
