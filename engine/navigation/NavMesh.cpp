#include "engine/navigation/NavMesh.h"

#include "engine/content/AssetKinds.h"
#include "engine/core/Type.h"
#include "engine/navigation/Navigation.h"

namespace engine {

void NavMeshSurface::OnEnable() {
    if (mesh) id_ = Navigation::Add(mesh->data);
}

void NavMeshSurface::OnDisable() {
    Navigation::Remove(std::exchange(id_, 0));
}

void AddNavigationKinds() {
    Register<NavMesh>("engine.NavMesh");
    Register<NavMeshSurface>("engine.NavMeshSurface");
    AssetKinds::Add<NavMesh>(
        "navmesh", [](AssetFile& file) { file.prepared = NavMeshData::Read(file.bytes, file.name); },
        [](AssetFile& file) { return MakeAsset<NavMesh>(std::move(std::any_cast<NavMeshData&>(file.prepared))); });
}

}  // namespace engine
