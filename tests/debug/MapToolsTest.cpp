// Tools for map builders: walkable cells, visibility spheres and map pictures.
#include "client/debug/maps/MapToolTypes.h"
#include "client/debug/maps/SESceneMapTextureBaker.h"
#include "client/debug/maps/SEVisibleGrid.h"
#include "client/debug/maps/SceneTrials.h"
#include "client/frame/config/SceneDefault.h"
#include "client/scene/SceneTypes.h"
#include "client/scene/gridtriggers/LocalTrigger.h"
#include "client/scene/objects/SEVisibleSphere.h"
#include "engine/core/Naming.h"
#include "engine/files/Files.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/text/Text.h"
#include "tests/engine/render/Stage.h"

namespace client {
namespace {

using testing::ElementsAre;

// Returns a grid with four columns and three rows, whose third column can't be walked on.
std::shared_ptr<GridMap> SmallGrid() {
    ASNodeInfoList list;
    list.numCol = 4;
    list.numRow = 3;
    for (int column : {0, 1, 3})
        for (int row : {0, 1, 2}) list.nodeArray.push_back({column, column == 0 ? 2.0f : 5.0f, row, 0});
    auto grid = std::make_shared<GridMap>();
    grid->initASNodeInfoList(list);
    return grid;
}

TEST(MapToolsTest, WalkableCellsStandOnTheGround) {
    const std::shared_ptr<GridMap> grid = SmallGrid();
    const std::vector<Vec3> cells = WalkableCells(*grid);
    ASSERT_EQ(cells.size(), 9u);
    EXPECT_EQ(cells[0].x, 0.5f);
    EXPECT_EQ(cells[1].z, 1.5f) << "cells must be listed column by column";
    EXPECT_EQ(cells[8], (Vec3{3.5f, 5, 2.5f}));
    EXPECT_THAT(GridCorners(*grid), ElementsAre(Vec3{0.5f, 100, 0.5f}, Vec3{3.5f, 100, 2.5f}, Vec3{0.5f, 100, 2.5f},
                                                Vec3{3.5f, 100, 0.5f}));
    EXPECT_EQ(GridBorders(*grid).size(), 4u * 2 + 3 * 2);
    EXPECT_TRUE(WalkableCells(GridMap()).empty());
}

TEST(MapToolsTest, SphereIsListedInEachCellItTouches) {
    TestWorld world;
    Register<SEVisibleSphere>("SceneSystem.SceneEditor.SEVisibleSphere");
    RegisterMapToolTypes();
    SceneObject& tree = SceneObject::Create("Tree");
    tree.transform().SetPosition({1, 0, 0.5f});
    tree.AddComponent<SEVisibleSphere>([](SEVisibleSphere& sphere) { sphere.radius = 0.3f; });
    auto& grid = SceneObject::Create("Grid").AddComponent<SEVisibleGrid>();
    grid.Fetch();
    ASSERT_EQ(grid.RectList.size(), 16u);
    std::vector<int> cells;
    for (const SEVisibleRect& cell : grid.RectList)
        if (!cell.Childrens.empty()) cells.push_back(cell.index);
    EXPECT_THAT(cells, ElementsAre(0, 1));
    grid.Fetch();
    EXPECT_EQ(grid.RectList.size(), 16u) << "the list must be rebuilt";
}

TEST(MapToolsTest, TriggersCloseToOthersAreCounted) {
    TestWorld world;
    RegisterInterfaceTypes();
    RegisterSceneTypes();
    RegisterMapToolTypes();
    SceneObject& screen = SceneObject::Create("Screen");
    Text& shown = screen.AddComponent<Text>();
    screen.AddComponent<GridEventInfo>().mText = &shown;
    TriggerContact& walker = SceneObject::Create("Walker").AddComponent<TriggerContact>();
    for (float x : {0.0f, 1.0f, 9.0f}) {
        SceneObject& reed = SceneObject::Create("Reed");
        reed.transform().SetPosition({x, 0, 0});
        reed.AddComponent<LocalTrigger>().OnTouching(walker);
    }
    world.Frame(0.1f);
    EXPECT_EQ(shown.text(), "2");
}

TEST(MapToolsTest, SceneNpcShowsItsModel) {
    TestWorld world;
    RegisterMapToolTypes();
    SceneObject& figure = SceneObject::Create("Miller");
    SceneObject& place = SceneObject::Create("Place");
    place.AddComponent<SceneNPC>([&](SceneNPC& npc) { npc.showModel = &figure; });
    world.Frame(0.1f);
    ASSERT_EQ(place.transform().childCount(), 1);
    place.GetComponent<SceneNPC>()->FlushShowModle(nullptr);
    world.Frame(0.1f);
    EXPECT_EQ(place.transform().childCount(), 0);
}

struct Receiver : ISESceneMapTextureBakerResult {
    Strong<Texture> world, grid;
    void SetResult(SESceneMapTextureBaker& baker) override {
        world = baker.miniMapTexture;
        grid = baker.gridMapTexture;
    }
};

TEST(MapToolsTest, MapPictureShowsGroundAndWalkableCells) {
    Stage stage;
    RegisterMapToolTypes();
    SceneDefault::DeclareNames();
    SceneDefault::Initialize();
    const std::string shaders = "sample/content/preload/shaderloader_pak.ab/";
    const Strong<Shader> color = Shader::From(ReadTextFile(shaders + "common/Color.glsl"), "Color.glsl"),
                         painter = Shader::From(ReadTextFile(shaders + "image/Kuwahara.glsl"), "Kuwahara.glsl");
    // Red ground below the left half of the map.
    stage.Show(Mesh::cube(), stage.Plain(Color::red), {1, -1, 1}).transform().SetLocalScale({2, 1, 2});
    RenderSettings::active().fog = true;

    auto& baker = SceneObject::Create("Baker").AddComponent<SESceneMapTextureBaker>();
    Receiver receiver;
    baker.result = &receiver;
    baker.fixedTextureSize = {64, 48};
    baker.Render();
    EXPECT_THAT(stage.world.TakeComplaints(),
                ElementsAre("the map's picture can't be baked: gridMap is missing or empty"));

    baker.gridMap = SmallGrid();
    for (const auto& filter :
         {std::make_shared<Filter>(), std::static_pointer_cast<Filter>(std::make_shared<KuwaharaFilter>())}) {
        SCOPED_TRACE(int(filter->filterType));
        baker.filter = filter;
        baker.Render();
        const Image world = receiver.world->Read(), grid = receiver.grid->Read();
        ASSERT_EQ(world.width, 64);
        EXPECT_TRUE(Near(world.At(12, 24), Color::red));
        EXPECT_TRUE(Near(world.At(52, 24), Color::clear));
        EXPECT_GT(grid.At(52, 24).g, 0.9f) << "walkable cells must be green";
        EXPECT_LT(grid.At(40, 24).a, 0.1f) << "the third column isn't walkable";
        EXPECT_TRUE(RenderSettings::active().fog);
    }
    // The map is wider than high; a square picture shows all of it at its lower edge.
    baker.fixedTextureSize = {64, 64};
    baker.Render();
    const Image grid = receiver.grid->Read();
    for (const int column : {0, 1, 3}) EXPECT_GT(grid.At(column * 16 + 8, 24).g, 0.9f) << "column " << column;
    EXPECT_LT(grid.At(2 * 16 + 8, 24).a, 0.1f);
    EXPECT_LT(grid.At(8, 60).a, 0.1f) << "there is nothing above the map";

    auto& strong = static_cast<KuwaharaFilter&>(*baker.filter);
    strong.radius = 9;
    baker.Render();
    EXPECT_EQ(strong.radius, 6);
}

}  // namespace
}  // namespace client
