// Finds the colliders around a place: Bullet's tree finds the candidates, an exact distance decides.
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionWorld.h"
#include "engine/physics/Physics.h"
#include "engine/physics/ShapeHits.h"

namespace engine {
namespace {

// Returns the distance from the point to the nearest triangle. Triangles farther away than `reach` are ignored.
float DistanceToMesh(const btCollisionShape& shape, const Vec3& point, float reach) {
    struct : btTriangleCallback {
        Vec3 point;
        float nearest = kInfinity;
        void processTriangle(btVector3* corners, int, int) override {
            const float distance =
                SqrDistanceToTriangle(FromBullet(corners[0]), FromBullet(corners[1]), FromBullet(corners[2]), point);
            nearest = std::min(nearest, distance);
        }
    } triangles;
    triangles.point = point;
    const btVector3 center = ToBullet(point), way(reach, reach, reach);
    static_cast<const btScaledBvhTriangleMeshShape&>(shape).processAllTriangles(&triangles, center - way, center + way);
    return std::sqrt(triangles.nearest);
}

float DistanceTo(const btCollisionObject& body, const Vec3& place, float reach) {
    const btCollisionShape& shape = *body.getCollisionShape();
    const Vec3 point = FromBullet(body.getWorldTransform().invXform(ToBullet(place)));
    switch (shape.getShapeType()) {
        case BOX_SHAPE_PROXYTYPE: {
            const auto& box = static_cast<const btBoxShape&>(shape);
            return std::sqrt(SqrDistanceToBox(FromBullet(box.getHalfExtentsWithMargin()), point));
        }
        case SPHERE_SHAPE_PROXYTYPE:
            return std::max(0.0f, point.length() - static_cast<const btSphereShape&>(shape).getRadius());
        case CAPSULE_SHAPE_PROXYTYPE: {
            const auto& capsule = static_cast<const btCapsuleShape&>(shape);
            const float core = std::sqrt(SqrDistanceToCore(capsule.getUpAxis(), capsule.getHalfHeight(), point));
            return std::max(0.0f, core - capsule.getRadius());
        }
        default:
            return DistanceToMesh(shape, point, reach);
    }
}

struct Around : btBroadphaseAabbCallback {
    Vec3 center;
    float radius;
    int layerMask;
    std::vector<Collider*> found;

    bool process(const btBroadphaseProxy* proxy) override {
        const auto& body = *static_cast<const btCollisionObject*>(proxy->m_clientObject);
        if (OnLayers(body, layerMask) && DistanceTo(body, center, radius) <= radius) found.push_back(&ColliderOf(body));
        return true;
    }
};

}  // namespace

std::vector<Collider*> Physics::OverlapSphere(const Vec3& center, float radius, int layerMask) {
    Sync();
    Around around;
    around.center = center;
    around.radius = radius;
    around.layerMask = layerMask;
    const btVector3 middle = ToBullet(center), reach(radius, radius, radius);
    collisionWorld().getBroadphase()->aabbTest(middle - reach, middle + reach, around);
    return std::move(around.found);
}

float Collider::Distance(const Vec3& point) const {
    Physics::Sync();
    constexpr float farthest = 1e6f;
    return shape_ ? DistanceTo(*body_, point, farthest) : kInfinity;
}

}  // namespace engine
