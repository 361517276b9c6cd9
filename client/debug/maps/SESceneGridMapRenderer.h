// Lays the tile grid of the open scene over it, so that its builder sees where one can walk. The grid comes from the
// working folder: "LocalFile/config/scenegrids/Village_tile.bytes".
#pragma once

#include "client/debug/maps/GridCubes.h"
#include "engine/core/Component.h"

namespace client {

class SESceneGridMapRenderer : public Component {
public:
    float colorWeight = 0.5f;  // how much covers what lies behind
    std::shared_ptr<GridMap> gridMap;

    // Without a file there is nothing to draw.
    void LoadGridMap();
    void DrawGridMap();

    void OnEnable() override { LoadGridMap(); }
    void Update() override { DrawGridMap(); }

    BOOST_DESCRIBE_CLASS(SESceneGridMapRenderer, (Component), (colorWeight, LoadGridMap), (), ())

private:
    void CreateResources();
    void DrawWorldCornerNodes();

    Strong<Material> cubeMeshMaterial, anchorMeshMaterial, cornerMeshMaterial;
};

}  // namespace client
