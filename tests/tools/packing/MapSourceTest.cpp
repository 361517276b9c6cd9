// What belongs to one map, packed and read back by the client.
#include "tools/packing/MapSource.h"

#include "client/files/RawFile.h"
#include "client/render/GrassTrunkData.h"
#include "client/scene/SESceneData.h"
#include "engine/content/Bundle.h"
#include "engine/content/TextAsset.h"
#include "engine/core/Errors.h"
#include "tests/engine/core/TestWorld.h"
#include "tools/packing/Packer.h"

namespace packing {
namespace {

using namespace engine;
using namespace client;
using testing::ElementsAre;

struct MapSourceTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;

    MapSourceTest() { AddContentKinds(); }
    ~MapSourceTest() {
        for (Bundle* bundle : Bundle::All()) bundle->Unload(UnloadAssets::Yes);
    }
    TextAsset* Packed(const std::string& file, std::string_view text) {
        WriteAtomically(folder / "source/map.ab" / file, text);
        Pack({.source = folder / "source", .target = folder / "out", .earlierList = {}});
        return Bundle::Open(folder / "out/map.ab")->Load<TextAsset>();
    }
};

TEST_F(MapSourceTest, SoundsReachAsFarAsTheyAreHeard) {
    SESceneData data = SESceneData::LoadFromBytes(*Packed("scene_data.scenedata.json", R"({"sceneID": 5, "sceneName": "valley",
        "wayPoints": {"3": {"edges": [{"type": 1, "nextID": 4, "distance": 20}]}},
        "triggetRects": {"17": {"name": "shrine", "tag": 2, "left": -1, "right": 4, "bottom": 0, "top": 3, "args": ["Smoke"]}},
        "SceneEffectList": [{"name": "Smoke", "assetBundleName": "effect/smoke.ab", "isTriggerReferenced": true, "rotation": [0, -90, 0]}],
        "SceneChunkList": [{"name": "Hill", "activeBoundRadius": 50, "lightMapping": {"Top": {"lightmapIndex": 2, "lightmapScaleOffset": [1, 1, 0, 0.5]}}}],
        "SceneAudioList": [{"name": "Brook", "position": [3, 9, 0], "configJsonData": {"audioSourceData": {"loop": true, "maxDistance": 20}}}],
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
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("File version not match 0 1 "));
}

TEST_F(MapSourceTest, PlantsOfOneSquareBelongTogether) {
    TextAsset* grass = Packed("Meadow.grass.json", R"({"square": 10, "plants": [
        {"position": [1, 0, 1], "rotation": [0, -30, 0], "type": 7}, {"position": [12, 0, 1]}, {"position": [5, 2, 1], "scale": [1, 3, 1]}, {"position": [-1, 0, 1]}]})");
    EXPECT_EQ(grass->bytes().size(), 2u + 3 * 18 + 4 * 31);
    std::vector<GrassTrunkData> trunks = GrassTrunkData::Read(grass->bytes());
    ASSERT_EQ(trunks.size(), 3u);
    const GrassTrunkData& clump = trunks[1];
    ASSERT_EQ(clump.childCount, 2);
    EXPECT_EQ(clump.centerPos, Vec3(3, 2.5f, 1));
    EXPECT_EQ(clump.radius(), 2.5f);
    EXPECT_THAT(clump.m_GrassType, ElementsAre(7, 0));
    EXPECT_EQ(clump.m_GrassMatrix[0].Vector(Vec3::forward), Quat::Euler(0, -30, 0) * Vec3::forward);
    EXPECT_EQ(clump.m_GrassMatrix[1].Point({0, 1, 0}), Vec3(5, 5, 1));

    EXPECT_TRUE(GrassTrunkData::Read(Bytes{0, 0}).empty());
    Bytes cut = grass->bytes();
    cut.pop_back();
    EXPECT_THROW(GrassTrunkData::Read(cut), PastTheEnd);
}

}  // namespace
}  // namespace packing
