// Shapes that physics queries can hit. They don't move anything; see Physics.h for the queries.
//
//     creature.AddComponent<CapsuleCollider>([](CapsuleCollider& capsule) { capsule.height = 1.8f; });
//
// Change a shape's fields before the component is enabled, or call Rebuild afterwards.
#pragma once

#include "engine/core/Component.h"
#include "engine/math/Shapes.h"
#include "engine/render/Mesh.h"

class btCollisionObject;
class btCollisionShape;

namespace engine {

class CollisionMesh;

struct RaycastHit;

class Collider : public Component {
public:
    bool isTrigger = false;  // queries hit triggers too

    // Returns the box around the collider in the world; empty while it is disabled.
    Bounds bounds() const;
    // Casts a ray against this collider alone.
    bool Raycast(const Ray& ray, float maxDistance, RaycastHit& hit) const;
    // Returns the distance from a point to the surface: 0 inside, infinity while the collider is disabled.
    float Distance(const Vec3& point) const;
    void Rebuild();

    void OnEnable() override;
    void OnDisable() override;

    Collider();
    ~Collider() override;
    BOOST_DESCRIBE_CLASS(Collider, (Component), (isTrigger), (), ())

protected:
    bool isPlaced() const { return body_ != nullptr; }
    // Creates the shape for this scale. The shape's origin is then placed at `shapeCenter`, a point in the object's own
    // space.
    virtual std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const = 0;
    virtual Vec3 shapeCenter() const { return Vec3::zero; }
    // Fetches what a new shape is made from, such as the present triangles of a mesh. The old shape is already gone.
    virtual void TakeFields() {}

private:
    friend class Physics;
    void Follow();  // places the collider where its transform is now
    void TakeOut();
    void PutIn();

    std::unique_ptr<btCollisionShape> shape_;
    std::unique_ptr<btCollisionObject> body_;
    Vec3 scale_;
};

class BoxCollider : public Collider {
public:
    Vec3 center, size = Vec3::one;
    BOOST_DESCRIBE_CLASS(BoxCollider, (Collider), (center, size), (), ())
protected:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const override;
    Vec3 shapeCenter() const override { return center; }
};

class SphereCollider : public Collider {
public:
    Vec3 center;
    float radius = 0.5f;
    BOOST_DESCRIBE_CLASS(SphereCollider, (Collider), (center, radius), (), ())
protected:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const override;
    Vec3 shapeCenter() const override { return center; }
};

class CapsuleCollider : public Collider {
public:
    Vec3 center;
    float radius = 0.5f, height = 2;  // the height includes both round ends
    int direction = 1;                // the axis it lies along: 0 x, 1 y, 2 z
    BOOST_DESCRIBE_CLASS(CapsuleCollider, (Collider), (center, radius, height, direction), (), ())
protected:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const override;
    Vec3 shapeCenter() const override { return center; }
};

// A capsule for characters, which the game moves by its own rules.
class CharacterController : public CapsuleCollider {
public:
    float slopeLimit = 45, stepOffset = 0.3f, skinWidth = 0.08f;
    BOOST_DESCRIBE_CLASS(CharacterController, (CapsuleCollider), (slopeLimit, stepOffset, skinWidth), (), ())
};

// The ground and the walls of a map. Rays hit only the front of its triangles.
class MeshCollider : public Collider {
public:
    Strong<Mesh> mesh;  // used if no triangles were set

    MeshCollider();
    ~MeshCollider() override;
    // Sets the triangles, with three indices for each, clockwise seen from the front.
    void SetTriangles(std::vector<Vec3> positions, std::vector<int> triangles);
    BOOST_DESCRIBE_CLASS(MeshCollider, (Collider), (mesh), (), ())
protected:
    void TakeFields() override;
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const override;

private:
    std::shared_ptr<CollisionMesh> triangles_;
    bool isOwn_ = false;  // the triangles were set, and don't come from `mesh`
};

}  // namespace engine
