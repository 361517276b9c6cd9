#include "engine/physics/Physics.h"

#include "engine/content/SceneFile.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionMesh.h"
#include "engine/physics/PhysicsTypes.h"
#include "engine/physics/PolygonCollider.h"

namespace engine {

btCollisionWorld& collisionWorld() {
    struct Everything {
        btDefaultCollisionConfiguration configuration;
        btCollisionDispatcher dispatcher{&configuration};
        btDbvtBroadphase broadphase;
        btCollisionWorld world{&dispatcher, &broadphase, &configuration};

        Everything() {
            broadphase.m_deferedcollide = true;  // skips the search for touching bodies, which nobody needs
            // inserts moved bodies near their old place in the tree, which is faster
            broadphase.m_sets[0].m_lkhd = 2;
            world.setForceUpdateAllAabbs(false);
        }
    };
    static auto* everything = new Everything;
    return everything->world;
}

void BalanceCollisionTree(int bodies) {
    static_cast<btDbvtBroadphase*>(collisionWorld().getBroadphase())->m_sets[0].optimizeIncremental(bodies);
}

Collider& ColliderOf(const btCollisionObject& body) {
    return *static_cast<Collider*>(body.getUserPointer());
}

bool OnLayers(const btCollisionObject& body, int layerMask) {
    return layerMask >> ColliderOf(body).sceneObject().layer() & 1;
}

void RegisterPhysicsTypes() {
    Register<Collider>("engine.Collider");
    Register<BoxCollider>("engine.BoxCollider");
    Register<SphereCollider>("engine.SphereCollider");
    Register<CapsuleCollider>("engine.CapsuleCollider");
    Register<CharacterController>("engine.CharacterController");
    Register<MeshCollider>("engine.MeshCollider");
    Register<PolygonCollider>("engine.PolygonCollider");
}

void Physics::Install(World&) {
    RegisterPhysicsTypes();
    SceneFile::AddPreparation<MeshCollider>([](MeshCollider& collider) -> JobHandle {
        if (!collider.mesh) return nullptr;
        // Keeps the collision mesh alive together with its job: nothing else holds it until the scene's colliders
        // exist.
        struct Tree {
            std::shared_ptr<CollisionMesh> mesh;
            JobHandle job;
        };
        auto tree = std::make_shared<Tree>(CollisionMesh::Of(*collider.mesh));
        tree->job = tree->mesh->Begin();
        return {tree, tree->job.get()};
    });
}

// Updates only what has moved since the last query.
void Physics::Sync() {
    const std::vector<Ref<Transform>>& all = Transform::TakeMoved(Transform::Watcher::Physics);
    if (all.empty()) return;
    BalanceCollisionTree(1 + int(all.size()) / 16);
    for (const Ref<Transform>& moved : all) {
        if (!moved) continue;
        moved->localToWorld();  // a later move of a parent is reported only if the matrix has been read
        const auto [first, last] = placedColliders().equal_range(&moved->sceneObject());
        for (auto each = first; each != last; ++each) each->second->Follow();
    }
}

}  // namespace engine
