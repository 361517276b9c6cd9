#include "engine/physics/Collider.h"

#include "engine/core/Errors.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/CollisionMesh.h"
#include "engine/physics/Physics.h"

namespace engine {

Collider::Collider() = default;
Collider::~Collider() = default;
MeshCollider::MeshCollider() = default;
MeshCollider::~MeshCollider() = default;

CollidersByObject& placedColliders() {
    static auto& placed = *new CollidersByObject;
    return placed;
}

void Collider::OnEnable() {
    placedColliders().emplace(&sceneObject(), this);
    body_ = std::make_unique<btCollisionObject>();
    body_->setUserPointer(this);
    transform().Watch(Transform::Watcher::Physics);
    Rebuild();
}

void Collider::OnDisable() {
    if (!body_) return;
    auto [first, last] = placedColliders().equal_range(&sceneObject());
    placedColliders().erase(std::find_if(first, last, [this](auto& each) { return each.second == this; }));
    if (body_->getBroadphaseHandle()) collisionWorld().removeCollisionObject(body_.get());
    body_.reset();
    shape_.reset();
}

void Collider::Rebuild() {
    if (!body_) return;
    if (body_->getBroadphaseHandle()) collisionWorld().removeCollisionObject(body_.get());
    builtScale_ = transform().lossyScale();
    shape_ = MakeShape(builtScale_);
    if (!shape_) return;  // nothing to hit
    body_->setCollisionShape(shape_.get());
    Place();
    collisionWorld().addCollisionObject(body_.get());
    BalanceCollisionTree(1);
}

void Collider::Place() {
    const Matrix4& matrix = transform().localToWorld();
    body_->setWorldTransform(btTransform(ToBullet(transform().rotation()), ToBullet(matrix.Point(shapeCenter()))));
    if (body_->getBroadphaseHandle()) collisionWorld().updateSingleAabb(body_.get());
}

Bounds Collider::bounds() const {
    if (!shape_ || !body_) return {};
    Physics::Sync();
    btVector3 low, high;
    shape_->getAabb(body_->getWorldTransform(), low, high);
    return Bounds::MinMax(FromBullet(low), FromBullet(high));
}

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(const Vec3& scale) const {
    Vec3 half = size * scale * 0.5f;
    return std::make_unique<btBoxShape>(btVector3(std::fabs(half.x), std::fabs(half.y), std::fabs(half.z)));
}

std::unique_ptr<btCollisionShape> SphereCollider::MakeShape(const Vec3& scale) const {
    return std::make_unique<btSphereShape>(radius *
                                           std::max({std::fabs(scale.x), std::fabs(scale.y), std::fabs(scale.z)}));
}

std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape(const Vec3& scale) const {
    int axis = std::clamp(direction, 0, 2);
    float wide = radius * std::max(std::fabs(scale[(axis + 1) % 3]), std::fabs(scale[(axis + 2) % 3]));
    float straight = std::max(0.0f, height * std::fabs(scale[axis]) - 2 * wide);
    if (axis == 0) return std::make_unique<btCapsuleShapeX>(wide, straight);
    if (axis == 2) return std::make_unique<btCapsuleShapeZ>(wide, straight);
    return std::make_unique<btCapsuleShape>(wide, straight);
}

void MeshCollider::OnEnable() {
    if (!isOwn_) triangles_ = mesh ? CollisionMesh::Of(*mesh) : nullptr;
    Collider::OnEnable();
}

void MeshCollider::SetTriangles(std::vector<Vec3> positions, std::vector<int> triangles) {
    auto made = std::make_shared<CollisionMesh>(std::move(positions), std::move(triangles), name());
    const bool on = isPlaced();
    OnDisable();  // its shape reads the old lists in place
    triangles_ = std::move(made);
    isOwn_ = true;
    if (on) OnEnable();
}

std::unique_ptr<btCollisionShape> MeshCollider::MakeShape(const Vec3& scale) const {
    btBvhTriangleMeshShape* shape = triangles_ && scale.x * scale.y * scale.z != 0 ? triangles_->shape() : nullptr;
    if (!shape) return nullptr;
    return std::make_unique<btScaledBvhTriangleMeshShape>(shape, ToBullet(scale));
}

}  // namespace engine
