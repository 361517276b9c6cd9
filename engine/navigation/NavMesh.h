// A stored navigation mesh, as an asset of kind "navmesh", and the component that adds it to `Navigation` while it is
// enabled. The packer puts one into every map scene, so that the mesh is loaded and unloaded with the scene.
//
//     "components": {"NavMeshSurface": {"mesh": "Village"}}
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Component.h"

namespace engine {

class WalkMesh;

class NavMesh : public Asset {
public:
    explicit NavMesh(std::shared_ptr<WalkMesh> walkable) : walkable(std::move(walkable)) {}
    const std::shared_ptr<WalkMesh> walkable;
    BOOST_DESCRIBE_CLASS(NavMesh, (Asset), (), (), ())
};

class NavMeshSurface : public Component {
public:
    Strong<NavMesh> mesh;

    void OnEnable() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(NavMeshSurface, (Component), (mesh), (), ())

private:
    int id_ = 0;
};

void AddNavigationKinds();

}  // namespace engine
