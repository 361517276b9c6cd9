#include "engine/navigation/NavMesh.h"

#include "engine/content/AssetKinds.h"
#include "engine/core/Type.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/WalkMesh.h"

namespace engine {

void NavMeshSurface::OnEnable() {
    if (mesh) id_ = Navigation::Add(mesh->walkable);
}

void NavMeshSurface::OnDisable() {
    Navigation::Remove(std::exchange(id_, 0));
}

void AddNavigationKinds() {
    Register<NavMesh>("engine.NavMesh");
    Register<NavMeshSurface>("engine.NavMeshSurface");
    Register<NavMeshObstacle>("engine.NavMeshObstacle");
    // The tiles of a large map take seconds to build, so this is part of the preparation, which other threads can do.
    AssetKinds::Add<NavMesh>(
        "navmesh",
        [](AssetFile& file) { file.prepared = std::make_shared<WalkMesh>(NavMeshData::Read(file.bytes, file.name)); },
        [](AssetFile& file) { return MakeAsset<NavMesh>(std::any_cast<std::shared_ptr<WalkMesh>>(file.prepared)); });
}

}  // namespace engine
