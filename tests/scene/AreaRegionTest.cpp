#include "client/scene/ground/AreaRegion.h"

#include "engine/files/Files.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

std::string Row(const SEAreaRegionData& data, int y) {
    std::string row;
    for (int x = 0; x < data.sceneWidth; ++x) row += char('0' + data.regionIdxs[size_t(y * data.sceneWidth + x)]);
    return row;
}

TEST(AreaRegionTest, AreaOfACellIsFound) {
    AreaRegion regions(10, 8);
    EXPECT_FALSE(regions.Fill({{0, 0}, {5, 5}}, 1));
    EXPECT_TRUE(regions.Fill({{2.9f, 5}, {4.2f, 5}, {4.2f, 7.5f}, {2.9f, 7.5f}}, 3));
    EXPECT_TRUE(regions.Fill({{4, 7}, {400, 7}, {400, 70}}, 4)) << "a polygon may leave the map and cover another area";
    for (auto [x, y, region] : {std::tuple(2, 5, 3),
                                {3, 7, 3},
                                {1, 5, 0},
                                {2, 4, 0},
                                {4, 7, 4},
                                {9, 7, 4},
                                {10, 0, -1},
                                {0, 8, -1},
                                {-1, 0, -1}})
        EXPECT_EQ(regions.GetRegionIdx(x, y), region) << x << ", " << y;
}

TEST(AreaRegionTest, PolygonsArePaintedAndSaved) {
    TestWorld world;
    ScratchFolder folder;
    SEAreaRegionData data(12, "村庄", 7, 6);
    EXPECT_TRUE(data.Fill({{0, 0}, {4, 0}, {0, 4}}, 1));
    EXPECT_EQ(Row(data, 1).substr(1, 1) + Row(data, 2).substr(2, 1) + Row(data, 4).substr(4, 1), "110");
    EXPECT_TRUE(data.Fill({{-3, 5}, {2, 5}, {2, 50}, {-3, 50}}, 2));
    EXPECT_EQ(Row(data, 5), "2220000");
    EXPECT_TRUE(SEAreaRegionData::IsPointInPolygon({{1, 1}, {6, 1}, {6, 5}}, {3, 1}, 1)) << "on an edge";

    const std::string file = (folder / "regions.bytes").string();
    data.SaveToFile(file);
    const SEAreaRegionData read = SEAreaRegionData::LoadFromFile(file);
    EXPECT_EQ(read.sceneName, "村庄");
    EXPECT_EQ(read.regionIdxs, data.regionIdxs);
    EXPECT_EQ(AreaRegion(read).GetRegionIdx(2, 5), 2);
    Bytes bytes = ReadFile(file);
    bytes.resize(bytes.size() / 2);
    EXPECT_THROW(SEAreaRegionData::LoadFromBytes(bytes, "half"), FormatError);
    EXPECT_TRUE(SEAreaRegionData::LoadFromFile("nowhere").regionIdxs.empty());
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre("unable to load nowhere"));
}

}  // namespace
}  // namespace client
