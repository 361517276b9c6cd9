// A stored navigation mesh as an asset of a bundle, kind "navmesh", and the component that lays it out for as long as
// it lives: the packer puts one into every map scene, so that the mesh comes and goes with it.
//
//     "components": {"NavMeshSurface": {"mesh": "Village"}}
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/navigation/NavMeshData.h"

namespace engine {

class NavMesh : public Asset {
public:
    explicit NavMesh(NavMeshData data = {}) : data(std::move(data)) {}
    const NavMeshData data;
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
