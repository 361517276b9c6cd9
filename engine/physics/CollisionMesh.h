// Triangles with a search tree. Building the tree takes long, so all colliders of a mesh share it, and another thread
// can begin it early:
//
//     JobHandle job = CollisionMesh::Of(mesh)->Begin();
#pragma once

#include "engine/jobs/ThreadPool.h"
#include "engine/physics/CollisionWorld.h"

namespace engine {

class Mesh;

class CollisionMesh : public std::enable_shared_from_this<CollisionMesh> {
public:
    // Throws OutOfRange if a triangle refers to a missing corner.
    CollisionMesh(std::vector<Vec3> positions, std::vector<int> triangles, std::string_view owner);
    // returns the collision mesh for the present triangles of `mesh`
    static std::shared_ptr<CollisionMesh> Of(const Mesh& mesh);

    JobHandle Begin();
    btBvhTriangleMeshShape* shape();  // builds the tree or waits for it; null without triangles

    const std::vector<Vec3> positions;
    const std::vector<int> triangles;

private:
    void Build();

    btTriangleIndexVertexArray source_;  // Bullet reads the lists in place
    std::unique_ptr<btBvhTriangleMeshShape> shape_;
    JobHandle job_;
};

}  // namespace engine
