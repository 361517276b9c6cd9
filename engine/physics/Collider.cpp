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
    TakeOut();
    body_.reset();
}

void Collider::Rebuild() {
    if (!body_) return;
    TakeOut();
    TakeFields();
    Follow();
}

void Collider::TakeOut() {
    if (body_->getBroadphaseHandle()) collisionWorld().removeCollisionObject(body_.get());
    shape_.reset();
}

// Places the collider where the object is drawn. Below a mirrored or stretched parent, combining the rotations and
// scales of the hierarchy gives another result, so the placement is read from the matrix.
void Collider::Follow() {
    const Matrix4& matrix = transform().localToWorld();
    Vec3 scale = transform().lossyScale(), axes[3];
    for (int i = 0; i < 3; ++i) {
        const Vec3 axis = matrix.Vector(i == 0 ? Vec3::right : i == 1 ? Vec3::up : Vec3::forward);
        const float length = axis.length();
        // A difference by rounding doesn't need another shape.
        if (std::fabs(length - std::fabs(scale[i])) > length * 1e-4f) scale[i] = std::copysign(length, scale[i]);
        axes[i] = axis / (scale[i] == 0 ? 1 : scale[i]);
    }
    btMatrix3x3 turn;
    // an object that is scaled to 0 along an axis: its matrix doesn't contain the whole rotation
    if (scale.x * scale.y * scale.z == 0) {
        turn.setRotation(ToBullet(transform().rotation()));
    } else {
        const Vec3 x = axes[0].normalized(), z = Cross(x, axes[1]).normalized(), y = Cross(z, x);
        turn.setValue(x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z);
    }
    const Vec3 middle = matrix.Point(shapeCenter());
    // Colliders farther away than this are left out: an invalid position, as after a division by zero, would stretch
    // the tree so far that no ray works.
    constexpr float farthest = 1e7f;
    if (!(middle.length() < farthest && scale.length() < farthest)) return TakeOut();
    body_->setWorldTransform(btTransform(turn, ToBullet(middle)));
    if (shape_ && scale == scale_) return collisionWorld().updateSingleAabb(body_.get());
    TakeOut();
    scale_ = scale;
    PutIn();
}

void Collider::PutIn() {
    shape_ = MakeShape(scale_);
    if (!shape_) return;  // nothing to hit
    body_->setCollisionShape(shape_.get());
    collisionWorld().addCollisionObject(body_.get());
    BalanceCollisionTree(1);
}

Bounds Collider::bounds() const {
    Physics::Sync();
    if (!shape_) return {};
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

void MeshCollider::TakeFields() {
    if (!isOwn_) triangles_ = mesh ? CollisionMesh::Of(*mesh) : nullptr;
}

void MeshCollider::SetTriangles(std::vector<Vec3> positions, std::vector<int> triangles) {
    auto made = std::make_shared<CollisionMesh>(std::move(positions), std::move(triangles), name());
    const bool on = isPlaced();
    OnDisable();  // removes the current shape, which reads the old lists in place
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
