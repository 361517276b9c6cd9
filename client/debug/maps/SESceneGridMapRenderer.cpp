/*
 * Loads the tile grid that belongs to the active scene and draws it as translucent cubes every
 * frame. Loading happens when the component is enabled, and drawing creates the materials on first
 * use. LoadGridMap can be called again after the scene or its grid file has changed.
 */
#include "client/debug/maps/SESceneGridMapRenderer.h"

#include "engine/core/Log.h"
#include "engine/core/Scene.h"
#include "engine/files/Files.h"

namespace client {

void SESceneGridMapRenderer::LoadGridMap() {
    // Set before the file is read, so the pointer isn't null after a failure and DrawGridMap
    // doesn't try the file again every frame.
    gridMap = std::make_shared<GridMap>();
    const std::string path = fmt::format("LocalFile/config/scenegrids/{}_tile.bytes", Scenes::active().name());
    try {
        gridMap->initAStar(ReadFile(path), path);
    } catch (const std::exception& e) {
        LogWarning("{}", e.what());
    }
}

void SESceneGridMapRenderer::CreateResources() {
    // The three materials are created together, so the first one stands for all.
    if (cubeMeshMaterial) return;
    for (Strong<Material>* material : {&cubeMeshMaterial, &anchorMeshMaterial, &cornerMeshMaterial})
        *material = MakeAsset<Material>(Shader::Find("Custom/Common/TransparentColor"));
    cubeMeshMaterial->SetQueue(3050);
}

void SESceneGridMapRenderer::DrawGridMap() {
    // Without a map this call just loads one, and drawing begins with the next call.
    if (!gridMap) return LoadGridMap();
    CreateResources();
    DrawWorldCornerNodes();
    // The colours are set on every call, so a change of colorWeight shows at once.
    cubeMeshMaterial->SetColor("_Tint", {1, 1, 1, colorWeight});
    DrawCubes(WalkableCells(*gridMap), *cubeMeshMaterial);
    anchorMeshMaterial->SetColor("_Tint", {1, 1, 0, colorWeight});
    DrawCubes({{0.5f, 0, 0.5f}}, *anchorMeshMaterial);
}

void SESceneGridMapRenderer::DrawWorldCornerNodes() {
    cornerMeshMaterial->SetColor("_Tint", {1, 0, 1, colorWeight});
    DrawCubes(GridCorners(*gridMap), *cornerMeshMaterial);
}

}  // namespace client
