#include "engine/physics/CollisionMesh.h"

#include "engine/core/Errors.h"
#include "engine/render/Mesh.h"

namespace engine {

CollisionMesh::CollisionMesh(std::vector<Vec3> corners, std::vector<int> indices, std::string_view owner)
    : positions(std::move(corners)), triangles(std::move(indices)) {
    for (int index : triangles)
        if (index < 0 || size_t(index) >= positions.size())
            throw OutOfRange(fmt::format("a triangle refers to point {} of only {} in the collider of \"{}\"", index,
                                         positions.size(), owner));
}

std::shared_ptr<CollisionMesh> CollisionMesh::Of(const Mesh& mesh) {
    static auto* known = new std::map<const Mesh*, std::weak_ptr<CollisionMesh>>;
    std::shared_ptr<CollisionMesh> shared = (*known)[&mesh].lock();
    if (shared && shared->positions == mesh.positions() && shared->triangles == mesh.indices()) return shared;
    std::erase_if(*known, [](const auto& each) { return each.second.expired(); });
    shared = std::make_shared<CollisionMesh>(mesh.positions(), mesh.indices(), mesh.name());
    (*known)[&mesh] = shared;
    return shared;
}

JobHandle CollisionMesh::Begin() {
    // Checks `job_` first, because the job writes `shape_` while it runs.
    if (!job_ && !shape_) job_ = ThreadPool::Shared().Start([self = shared_from_this()](const Job&) { self->Build(); });
    return job_;
}

btBvhTriangleMeshShape* CollisionMesh::shape() {
    if (job_) std::exchange(job_, nullptr)->Wait();
    if (!shape_) Build();  // Begin wasn't called, or the thread pool had quit
    return shape_.get();
}

void CollisionMesh::Build() {
    if (triangles.size() < 3) return;
    btIndexedMesh mesh;
    mesh.m_numTriangles = int(triangles.size() / 3);
    mesh.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(triangles.data());
    mesh.m_triangleIndexStride = 3 * sizeof(int);
    mesh.m_numVertices = int(positions.size());
    mesh.m_vertexBase = reinterpret_cast<const unsigned char*>(positions.data());
    mesh.m_vertexStride = sizeof(Vec3);
    source_.addIndexedMesh(mesh);
    shape_ = std::make_unique<btBvhTriangleMeshShape>(&source_, true);
}

}  // namespace engine
