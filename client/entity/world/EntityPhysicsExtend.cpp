#include "client/entity/world/EntityPhysicsExtend.h"

#include "client/entity/modules/ColliderModule.h"
#include "client/frame/config/OptionInterface.h"
#include "client/frame/config/SceneDefault.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"

namespace client {
namespace {

// The dimensions of the creature's capsule. Disables the capsule during the query, so that the creature doesn't hit
// itself.
struct Body {
    CapsuleCollider& capsule;
    const bool wasEnabled = capsule.enabled();
    const Vec3 origin;
    const Vec3 box{capsule.radius, capsule.height / 2, capsule.radius};
    const int actors = 1 << SceneDefault::LAYER_ACTOR;

    explicit Body(Creature& self)
        : capsule(self.colliderModule()->capsuleCollider()), origin(self.GetPosition3D() + capsule.center) {
        capsule.SetEnabled(false);
    }
    ~Body() { capsule.SetEnabled(wasEnabled); }
    std::vector<Collider*> Touched() const { return Physics::OverlapSphere(origin, capsule.radius, actors); }
};

}  // namespace

bool EntityPhysicsExtend::CaculateMovePos(const Creature& self, const Vec3& hit, float& x, float& z) {
    const float before = OptionInterface::Physics_CastForwardRadiusOffset;
    const Vec3 way = hit - self.GetPosition3D();
    const Vec3 stop = before == 0 ? hit : self.GetPosition3D() + way.normalized() * (way.length() - before);
    const bool hasRoom = before == 0 || way.length() > before;
    x = hasRoom ? stop.x : 0;
    z = hasRoom ? stop.z : 0;
    return hasRoom;
}

bool EntityPhysicsExtend::CanPassThroughForward(Creature& self, const Vec3& forward, float maxDistance, float& x,
                                                float& z) {
    const Body body(self);
    RaycastHit hit;
    const bool isInside = !body.Touched().empty();
    if (!isInside && !Physics::BoxCast(body.origin, body.box, forward, Quat::identity, maxDistance, hit, body.actors))
        return true;
    if (!isInside && hit.distance > body.capsule.radius) return CaculateMovePos(self, hit.point, x, z);
    x = z = 0;
    return false;
}

bool EntityPhysicsExtend::CanPassThroughForwardWithCallback(Creature& self, const Vec3& forward, float maxDistance,
                                                            float& x, float& z,
                                                            const std::function<bool(Creature&)>& stopCallback) {
    const Body body(self);
    for (const RaycastHit& hit :
         Physics::BoxCastAll(body.origin, body.box, forward, Quat::identity, maxDistance, body.actors)) {
        Creature* other = hit.collider->GetComponent<Creature>();
        if (!other || !stopCallback(*other)) continue;
        if (hit.distance > body.capsule.radius) return CaculateMovePos(self, hit.point, x, z);
        x = z = 0;
        return false;
    }
    return true;
}

bool EntityPhysicsExtend::CanPassThroughForwardButTarget(Creature& self, int64_t targetHandle, const Vec3& forward,
                                                         float maxDistance, float& x, float& z) {
    return CanPassThroughForwardWithCallback(self, forward, maxDistance, x, z,
                                             [=](Creature& other) { return other.handle() == targetHandle; });
}

Creature* EntityPhysicsExtend::RayCastPosition(Creature& self, const Vec3& target) {
    constexpr float above = 65535;
    const Body body(self);
    RaycastHit hit;
    if (!Physics::BoxCast({target.x, above, target.z}, body.box, Vec3::down, Quat::identity, 2 * above, hit,
                          body.actors))
        return nullptr;
    return hit.collider->GetComponent<Creature>();
}

bool EntityPhysicsExtend::GetEscapePos(Creature& self, Vec3& escapePos, float dest) {
    escapePos = Vec3::zero;
    const Body body(self);
    const std::vector<Collider*> touched = body.Touched();
    if (touched.empty()) return false;
    for (const Collider* other : touched) escapePos += (body.origin - other->transform().position()).normalized();
    escapePos = escapePos.normalized();
    escapePos.y = 0;
    // At exactly the same position, any direction will do.
    if (escapePos.x == 0 && escapePos.z == 0)
        escapePos = {Random::Shared().Range(-1.0f, 1.0f), 0, Random::Shared().Range(-1.0f, 1.0f)};
    escapePos = escapePos.normalized() * dest;
    return true;
}

}  // namespace client
