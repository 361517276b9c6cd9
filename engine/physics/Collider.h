// Shapes that queries can hit. They move nothing; see Physics.h for the queries.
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

    // The box around it in the world; none while it is off.
    Bounds bounds() const;
    // Against this one alone.
    bool Raycast(const Ray& ray, float maxDistance, RaycastHit& hit) const;
    // From a point to its surface; 0 inside. None while it is off: infinite.
    float Distance(const Vec3& point) const;
    void Rebuild();

    void OnEnable() override;
    void OnDisable() override;

    Collider();
    ~Collider() override;
    BOOST_DESCRIBE_CLASS(Collider, (Component), (isTrigger), (), ())

protected:
    bool isPlaced() const { return body_ != nullptr; }
    // The shape at this scale, and where its centre lies on the object.
    virtual std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const = 0;
    virtual Vec3 shapeCenter() const { return Vec3::zero; }
    // Before the shape is made anew, and while there is none.
    virtual void TakeFields() {}

private:
    friend class Physics;
    void Follow();  // its transform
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
    float radius = 0.5f, height = 2;  // the height counts both round ends
    int direction = 1;                // the axis it lies along: 0 x, 1 y, 2 z
    BOOST_DESCRIBE_CLASS(CapsuleCollider, (Collider), (center, radius, height, direction), (), ())
protected:
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const override;
    Vec3 shapeCenter() const override { return center; }
};

// A capsule for who walks by rules of their own.
class CharacterController : public CapsuleCollider {
public:
    float slopeLimit = 45, stepOffset = 0.3f, skinWidth = 0.08f;
    BOOST_DESCRIBE_CLASS(CharacterController, (CapsuleCollider), (slopeLimit, stepOffset, skinWidth), (), ())
};

// A map's ground and walls. Rays hit the front of its triangles.
class MeshCollider : public Collider {
public:
    Strong<Mesh> mesh;  // where no triangles were set

    MeshCollider();
    ~MeshCollider() override;
    // Triangles by index, clockwise seen from their front.
    void SetTriangles(std::vector<Vec3> positions, std::vector<int> triangles);
    BOOST_DESCRIBE_CLASS(MeshCollider, (Collider), (mesh), (), ())
protected:
    void TakeFields() override;
    std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const override;

private:
    std::shared_ptr<CollisionMesh> triangles_;
    bool isOwn_ = false;  // not the mesh's
};

}  // namespace engine
