// What lies around a place: the library's tree finds the candidates, plain arithmetic decides.
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionWorld.h"
#include "engine/physics/Physics.h"
#include "engine/physics/ShapeHits.h"

namespace engine {
namespace {

bool TouchesMesh(const btCollisionShape& shape, const Vec3& point, float radius) {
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
    const btVector3 center = ToBullet(point), reach(radius, radius, radius);
    static_cast<const btScaledBvhTriangleMeshShape&>(shape).processAllTriangles(&triangles, center - reach,
                                                                                center + reach);
    return triangles.nearest <= radius * radius;
}

bool Touches(const btCollisionObject& body, const Vec3& center, float radius) {
    const btCollisionShape& shape = *body.getCollisionShape();
    const Vec3 point = FromBullet(body.getWorldTransform().invXform(ToBullet(center)));
    switch (shape.getShapeType()) {
        case BOX_SHAPE_PROXYTYPE: {
            const auto& box = static_cast<const btBoxShape&>(shape);
            return SqrDistanceToBox(FromBullet(box.getHalfExtentsWithMargin()), point) <= radius * radius;
        }
        case SPHERE_SHAPE_PROXYTYPE:
            return point.length() <= radius + static_cast<const btSphereShape&>(shape).getRadius();
        case CAPSULE_SHAPE_PROXYTYPE: {
            const auto& capsule = static_cast<const btCapsuleShape&>(shape);
            const float reach = radius + capsule.getRadius();
            return SqrDistanceToCore(capsule.getUpAxis(), capsule.getHalfHeight(), point) <= reach * reach;
        }
        default:
            return TouchesMesh(shape, point, radius);
    }
}

struct Around : btBroadphaseAabbCallback {
    Vec3 center;
    float radius;
    int layerMask;
    std::vector<Collider*> found;

    bool process(const btBroadphaseProxy* proxy) override {
        const auto& body = *static_cast<const btCollisionObject*>(proxy->m_clientObject);
        if (OnLayers(body, layerMask) && Touches(body, center, radius)) found.push_back(&ColliderOf(body));
        return true;
    }
};

// Good until the next call.
const std::vector<Collider*>& TouchingSphere(const Vec3& center, float radius, int layerMask) {
    static Around around;
    around.center = center;
    around.radius = radius;
    around.layerMask = layerMask;
    around.found.clear();
    const btVector3 middle = ToBullet(center), reach(radius, radius, radius);
    collisionWorld().getBroadphase()->aabbTest(middle - reach, middle + reach, around);
    return around.found;
}

}  // namespace

std::vector<Collider*> Physics::OverlapSphere(const Vec3& center, float radius, int layerMask) {
    Sync();
    return TouchingSphere(center, radius, layerMask);
}

int Physics::OverlapSphereInto(const Vec3& center, float radius, std::span<Collider*> into, int layerMask) {
    Sync();
    const std::vector<Collider*>& found = TouchingSphere(center, radius, layerMask);
    const size_t count = std::min(found.size(), into.size());
    std::copy_n(found.begin(), count, into.begin());
    return int(count);
}

}  // namespace engine
