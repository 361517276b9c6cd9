// Draws the tile grid of the open scene, so that map builders see which cells are walkable. The grid is read from the
// working folder: "LocalFile/config/scenegrids/Village_tile.bytes".
#pragma once

#include "client/debug/maps/GridCubes.h"
#include "engine/core/Component.h"

namespace client {

class SESceneGridMapRenderer : public Component {
public:
    float colorWeight = 0.5f;  // opacity of the cubes
    std::shared_ptr<GridMap> gridMap;

    // Logs a warning if the file can't be read; nothing is drawn then.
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
