// A map's scene data, packed and read back by the client.
#include "tools/packing/SceneDataSource.h"

#include "client/files/RawFile.h"
#include "client/scene/objects/SESceneData.h"
#include "engine/content/Bundle.h"
#include "engine/content/TextAsset.h"
#include "tests/engine/core/TestWorld.h"
#include "tools/packing/Packer.h"

namespace packing {
namespace {

using namespace engine;
using namespace client;
using testing::ElementsAre;
using testing::HasSubstr;

struct SceneDataSourceTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;

    SceneDataSourceTest() { AddContentKinds(); }
    ~SceneDataSourceTest() {
        for (Bundle* bundle : Bundle::All()) bundle->Unload(UnloadAssets::Yes);
    }
    TextAsset* Packed(const std::string& file, std::string_view text) {
        WriteAtomically(folder / "source/map.ab" / file, text);
        WriteAtomically(folder / "source/effect/smoke.ab/Smoke.template.json", std::string_view("{}"));
        Pack({.source = folder / "source", .target = folder / "out", .earlierList = {}});
        return Bundle::Open(folder / "out/map.ab")->Load<TextAsset>();
    }
};

TEST_F(SceneDataSourceTest, SceneDataIsReadBackWithTheReachOfSounds) {
    SESceneData data =
        SESceneData::LoadFromBytes(*Packed("scene_data.scenedata.json", R"({"sceneID": 5, "sceneName": "valley",
        "wayPoints": {"3": {"edges": [{"type": 1, "nextID": 4, "distance": 20}]}},
        "triggetRects": {"17": {"name": "shrine", "tag": 2, "left": -1, "right": 4, "bottom": 0, "top": 3, "args": ["Smoke"]}},
        "SceneEffectList": [{"name": "Smoke", "assetBundleName": "effect/smoke.ab", "isTriggerReferenced": true, "rotation": [0, -90, 0]}],
        "SceneChunkList": [{"name": "Hill", "activeBoundRadius": 50, "lightMapping": {"Top": {"lightmapIndex": 2, "lightmapScaleOffset": [1, 1, 0, 0.5]}}}],
        "SceneAudioList": [{"name": "Brook", "position": [3, 9, 0], "configJsonData": {"audioSourceData": {"loop": true, "volume": 1, "maxDistance": 20}}},
                           {"name": "Rill", "configJsonData": {"audioSourceData": {"maxDistance": 20}}}, {"name": "Spring"}],
        "selectiveObstacleAssetbundleName": "scenemap/5/obstacles.ab"})"));
    EXPECT_EQ(data.sceneName, "valley");
    EXPECT_EQ(data.maxTriggerID, 18);
    EXPECT_EQ(data.wayPoints.Find(3)->id, 3);
    EXPECT_EQ(data.wayPoints.Find(3)->edges[0].distance, 20);
    EXPECT_THAT(data.triggetRects.Find(17)->args, ElementsAre("Smoke"));
    EXPECT_EQ(data.triggetRects.Find(17)->left, -1);
    EXPECT_EQ(data.SceneEffectList[0].rotation.forward(), Vec3::left);
    EXPECT_EQ(data.SceneEffectList[0].scale, Vec3::one);
    EXPECT_EQ(data.SceneChunkList[0].activeBoundRadius, 50);
    EXPECT_EQ(data.SceneChunkList[0].lightMapping.Find("Top")->lightmapScaleOffset.w, 0.5f);
    EXPECT_EQ(data.selectiveObstacleAssetbundleName, "scenemap/5/obstacles.ab");
    const SceneObjConfig& brook = data.SceneAudioList[0];
    EXPECT_EQ(brook.activeBoundRadius, 400);
    EXPECT_TRUE(brook.configJsonData->audioSourceData->loop);
    EXPECT_TRUE(brook.CheckIsVisible({22, 0, 0}, 0));
    EXPECT_FALSE(brook.CheckIsVisible({24, 0, 0}, 0));

    RawFile file;
    file.StartWrite(0);
    SESceneData().Write(file);
    EXPECT_EQ(file.written().size(), 60u);
    SESceneData::FileVersion = 1;
    EXPECT_EQ(SESceneData::LoadFromBytes(TextAsset(file.written())).sceneID, 0);
    SESceneData::FileVersion = 0;
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("nobody hears \"Rill\""), "File version not match 0 1 "))
        << "without settings, a sound has those of its template";
}

}  // namespace
}  // namespace packing
