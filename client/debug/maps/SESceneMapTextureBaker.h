// Creates pictures of the open map from straight above, for area maps: the world, the walkable cells, and both
// combined.
//
//     baker.gridMap = grid;
//     baker.fixedTextureSize = {512, 512};
//     baker.folder = "maps";
//     baker.writeFile = true;
//     baker.Render();                          // maps/Village.world.png, .grid.png, .mix.png
//
// While the component is enabled it also draws the grid, on a layer that players don't see.
#pragma once

#include "client/debug/maps/GridCubes.h"
#include "client/debug/maps/MapPictureFilter.h"
#include "engine/core/Component.h"
#include "engine/render/Camera.h"

namespace client {

enum class AspectMode { GridMap = 0, WidthFirst = 1, HeighFirst = 2, Same = 3, DontCare = 4 };
BOOST_DESCRIBE_ENUM(AspectMode, GridMap, WidthFirst, HeighFirst, Same, DontCare)

struct BakeInfo {
    AspectMode aspectMode = AspectMode::DontCare;
    Vec2 aspectSize, textureSize;
};

// Receives the finished pictures as textures.
class ISESceneMapTextureBakerResult {
public:
    virtual void SetResult(SESceneMapTextureBaker& baker) = 0;

protected:
    ~ISESceneMapTextureBakerResult() = default;
};

class SESceneMapTextureBaker : public Component {
public:
    std::shared_ptr<GridMap> gridMap;
    Strong<Texture> gridMapTexture, miniMapTexture;

    float mixTextureValue = 0.5f;  // the grid's weight in the mixed picture
    Vec2 fixedTextureSize{512, 512};
    bool writeFile = false;
    std::string folder;  // empty: the working folder
    Vec2 cameraOffset;
    float cameraScale = 1, cameraRot = 0;

    ISESceneMapTextureBakerResult* result = nullptr;
    std::shared_ptr<Filter> filter = std::make_shared<Filter>();
    BakeInfo worldBakeInfo, gridBakeInfo;

    void Render();
    static void SetupCamera(Camera& camera, Transform& parent, float gridOrthographicSize, float cameraScale,
                            float cameraRot, Vec2 worldCameraOffset, Vec2 cameraOffset);
    Strong<Texture> BakeTexture(RenderTexture& renderTexture, int width, int height,
                                const std::string& filePostfixName);

    // Returns the smallest rectangle of cells that contains all walkable ones.
    void GetGridInfo(Vec3& bl, Vec3& tr) const;
    static BakeInfo GetBakeInfo(Vec2 size, Vec2 sizeOffset) { return {AspectMode::DontCare, {}, size}; }

    void Update() override { DrawGridMap(); }

    BOOST_DESCRIBE_CLASS(SESceneMapTextureBaker, (Component),
                         (mixTextureValue, fixedTextureSize, writeFile, folder, cameraOffset, cameraScale, cameraRot,
                          filter, Render),
                         (), ())

private:
    void CreateMaterials();
    void DrawGridMap();
    Camera& AddCamera(const std::string& name, const BakeInfo& info, float gridOrthographicSize,
                      Vec2 worldCameraOffset);
    void BakeTexture();
    void BakeMix();
    void Save(const Image& image, const std::string& postfix) const;

    Strong<Material> cubeMeshMaterial, anchorMeshMaterial, cornerMeshMaterial;
    Ref<Camera> cubeCamera, worldCamera;
};

}  // namespace client
