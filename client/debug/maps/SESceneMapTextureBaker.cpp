/*
 * Photographs the map from above with two temporary cameras, one for the world and one for the
 * grid's cubes, and turns the results into textures and, on request, PNG files. Render checks the
 * grid, places both cameras alike, draws the cubes and renders; the private BakeTexture then reads
 * the pictures, filters and mixes them, and removes the cameras. The layer of the cubes decides
 * which camera sees them. The two pictures have the same size and view, which lets BakeMix combine
 * them pixel by pixel.
 */
#include "client/debug/maps/SESceneMapTextureBaker.h"

#include "client/frame/config/SceneDefault.h"
#include "engine/core/Log.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "engine/render/Render.h"
#include "engine/render/RenderSettings.h"

namespace client {

void SESceneMapTextureBaker::CreateMaterials() {
    // Called for each drawing, but a material is created once and then kept.
    for (Strong<Material>* material : {&cubeMeshMaterial, &anchorMeshMaterial, &cornerMeshMaterial})
        if (!*material) *material = MakeAsset<Material>(Shader::Find("Custom/Common/Color"));
    cubeMeshMaterial->SetColor("_Color", Color::white);
    anchorMeshMaterial->SetColor("_Color", {1, 0.92156863f, 0.015686275f, 1});
    cornerMeshMaterial->SetColor("_Color", {1, 0, 1, 1});
}

void SESceneMapTextureBaker::DrawGridMap() {
    // Update calls this every frame, also before a map has been assigned.
    if (!gridMap) return;
    CreateMaterials();
    const int hidden = SceneDefault::LAYER_SCENE_INVISIBLE;
    DrawCubes(GridCorners(*gridMap), *cornerMeshMaterial);
    DrawCubes(GridBorders(*gridMap), *anchorMeshMaterial, hidden);
    DrawCubes(WalkableCells(*gridMap), *cubeMeshMaterial, hidden);
    DrawCubes({{0.5f, 0, 0.5f}}, *anchorMeshMaterial, hidden);
}

// ---- cameras

void SESceneMapTextureBaker::SetupCamera(Camera& camera, Transform& parent, float gridOrthographicSize,
                                         float cameraScale, float cameraRot, Vec2 worldCameraOffset,
                                         Vec2 cameraOffset) {
    camera.orthographic = true;
    // The size is half the visible height. It and the centre are scaled alike, so the view keeps
    // its lower edge: half 100 at z 100 covers 0 to 200, and with a scale of 2, half 200 at z 200
    // covers 0 to 400. This holds while cameraOffset is zero.
    camera.orthographicSize = gridOrthographicSize * cameraScale;
    camera.clearFlags = CameraClearFlags::SolidColor;
    camera.backgroundColor = Color::clear;
    camera.farPlane = 1000;
    const Vec2 middle = (worldCameraOffset + cameraOffset) * cameraScale;
    Transform& place = camera.transform();
    // The parent is set first, because the position and rotation below are relative to it.
    place.SetParent(&parent);
    // From 500 up and with a far plane of 1000, the camera sees down to 500 below the parent.
    place.SetLocalPosition({middle.x, 500, middle.y});
    // The 90 degrees point the camera straight down; cameraRot then turns the picture about the
    // vertical axis.
    place.SetLocalRotation(Quat::Euler({90, cameraRot, 0}));
}

Camera& SESceneMapTextureBaker::AddCamera(const std::string& name, const BakeInfo& info, float gridOrthographicSize,
                                          Vec2 worldCameraOffset) {
    Camera& camera = SceneObject::Create(name).AddComponent<Camera>();
    camera.SetEnabled(false);  // renders only on request
    const Vec2 size = info.textureSize;
    // Sizes are cut to whole pixels, and at least one pixel is kept, so that a size of zero still
    // gives a texture.
    camera.SetTargetTexture(MakeAsset<RenderTexture>(std::max(1, int(size.x)), std::max(1, int(size.y)), 32).get());
    SetupCamera(camera, transform(), gridOrthographicSize, cameraScale, cameraRot, worldCameraOffset, cameraOffset);
    return camera;
}

// ---- rendering the pictures

void SESceneMapTextureBaker::Render() {
    // Checked before anything is created, so a failed call leaves no cameras behind.
    if (!gridMap || gridMap->GridMapWidth() == 0)
        return LogError("the map's picture can't be baked: gridMap is missing or empty");
    const float width = float(gridMap->GridMapWidth()), height = float(gridMap->GridMapHeight());
    LogInfo("pixelPerMeteter {}", width > height   ? fixedTextureSize.x / width
                                  : height > width ? fixedTextureSize.y / height
                                                   : 0);
    gridBakeInfo = GetBakeInfo({width, height}, {});
    worldBakeInfo = GetBakeInfo(fixedTextureSize, {});
    // The picture's width divided by its height. A map that is wider than the picture gets a margin above it.
    const float aspect = fixedTextureSize.x / std::max(1.0f, fixedTextureSize.y);
    // Half the height, in cells, that the view needs to hold the whole map. For a square picture,
    // a map of 200 by 100 gives max(100, 200) / 2 = 100, so the view is 200 by 200.
    const float half = std::max(height, width / std::max(0.01f, aspect)) * 0.5f;
    // A map that is no wider than high is centred across a square or upright picture: 100 by 200
    // in a square has its centre at x = 50, with equal margins left and right. Otherwise the view
    // starts at x = 0, so 100 by 100 in a picture of aspect 2 fills the left half.
    const bool isCentred = aspect <= 1 && width <= height;
    const Vec2 offset{isCentred ? width * 0.5f : aspect * half, half};

    worldCamera = &AddCamera("worldCamera", worldBakeInfo, half, offset);
    const int gridLayer = 1 << SceneDefault::LAYER_SCENE_INVISIBLE;
    // The masks are exact opposites, so an object on the grid layer appears in the cubes' picture
    // and not in the world's.
    worldCamera->cullingMask = ~gridLayer;
    // Uses the world's bake info too, which keeps both textures the same size.
    cubeCamera = &AddCamera("cubeCamera", worldBakeInfo, half, offset);
    cubeCamera->cullingMask = gridLayer;
    LogInfo("grid gridOrthographicSize = {}", half);
    LogInfo("world gridOrthographicSize = {}", worldCamera->orthographicSize);
    const Vec3 grid = cubeCamera->transform().position(), world = worldCamera->transform().position();
    LogInfo("gridMap ({},{}) worldMap ({},{}) cameraPos ({}, {}, {}) worldCameraPos ({}, {}, {})", width, height,
            fixedTextureSize.x, fixedTextureSize.y, grid.x, grid.y, grid.z, world.x, world.y, world.z);

    // Cubes last for one frame, so they have to be submitted here, before the cameras render.
    DrawGridMap();
    // Fog would tint the ground, which is far below the cameras. It is held off until End, after
    // both pictures are rendered.
    Claim<bool> clear(RenderSettings::active().fog, false);
    cubeCamera->Render();
    worldCamera->Render();
    clear.End();
    BakeTexture();
}

void SESceneMapTextureBaker::BakeTexture() {
    RenderTexture& cubes = *cubeCamera->targetTexture();
    // The order matters: the filter stores miniMapTexture through OnFilterFinish, and BakeMix
    // reads both textures. The cameras must exist until then, since their target textures are the
    // source.
    gridMapTexture = BakeTexture(cubes, cubes.width(), cubes.height(), ".grid.png");
    filter->Apply(*worldCamera->targetTexture(), *this);
    BakeMix();
    Destroy(worldCamera->sceneObject());
    Destroy(cubeCamera->sceneObject());
    // A receiver finds the textures in the baker, where they stay. Without one they are released,
    // and just the files remain.
    if (result) return result->SetResult(*this);
    gridMapTexture = nullptr;
    miniMapTexture = nullptr;
}

void SESceneMapTextureBaker::BakeMix() {
    // The mix exists as a file only, so without writing there is nothing to do.
    if (!writeFile) return;
    const Image world = miniMapTexture->Read(), grid = gridMapTexture->Read();
    Image mix(grid.width, grid.height);
    for (int y = 0; y < mix.height; ++y)
        for (int x = 0; x < mix.width; ++x) {
            // The grid is added to the world, not blended with it: at a weight of 0.5, a world
            // value of 0.4 under a white cube becomes 0.9. Where the grid picture is clear, the
            // world stays as it is. Sums above 1 aren't limited here.
            const Color a = world.At(x, y), b = grid.At(x, y);
            mix.Set(x, y,
                    {a.r + b.r * mixTextureValue, a.g + b.g * mixTextureValue, a.b + b.b * mixTextureValue,
                     a.a + b.a * mixTextureValue});
        }
    Save(mix, ".mix.png");
}

Strong<Texture> SESceneMapTextureBaker::BakeTexture(RenderTexture& renderTexture, int width, int height,
                                                    const std::string& filePostfixName) {
    LogInfo("BakeTexture src_size = ({},{}) dst_size = ({},{}) rect = (0, 0, {}, {})", renderTexture.width(),
            renderTexture.height(), width, height, width, height);
    // Copies pixels without scaling. A source 1024 wide and a width of 512 give the first 512
    // columns; if the source is smaller, the rest of the image isn't filled.
    const Image all = renderTexture.Read();
    Image image(std::max(1, width), std::max(1, height));
    for (int y = 0; y < std::min(image.height, all.height); ++y)
        for (int x = 0; x < std::min(image.width, all.width); ++x) image.Set(x, y, all.At(x, y));
    Save(image, filePostfixName);
    return Texture::From(image, false);
}

void SESceneMapTextureBaker::Save(const Image& image, const std::string& postfix) const {
    // The file is named after the active scene, so "Village" and ".grid.png" give
    // "Village.grid.png". Baking the same scene again replaces it.
    if (writeFile) WriteAtomically(fs::path(folder) / (Scenes::active().name() + postfix), EncodePng(image));
}

void SESceneMapTextureBaker::GetGridInfo(Vec3& bl, Vec3& tr) const {
    const int width = gridMap ? gridMap->GridMapWidth() : 0, height = gridMap ? gridMap->GridMapHeight() : 0;
    // The bounds start reversed, so that the first walkable cell sets both. Walkable cells (2, 3)
    // and (5, 4) give bl (2, 0, 3) and tr (5, 0, 4), both inclusive. If no cell is walkable, bl
    // stays at the grid's size and tr at zero.
    bl = {float(width), 0, float(height)};
    tr = {};
    for (int column = 0; column < width; ++column)
        for (int row = 0; row < height; ++row) {
            if (!gridMap->CanMove(column, row)) continue;
            bl = {std::min(bl.x, float(column)), 0, std::min(bl.z, float(row))};
            tr = {std::max(tr.x, float(column)), 0, std::max(tr.z, float(row))};
        }
}

}  // namespace client
