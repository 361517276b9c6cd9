#include "client/script/MapHelper.h"

#include "client/scene/IMapServices.h"
#include "engine/lua/ScriptClass.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/RenderSettings.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

// A floor of 20 by 20 m around the middle of the world.
struct MapHelperTest : testing::Test {
    TestWorld world;
    ScriptState scripts;

    MapHelperTest() {
        Navigation::Install(world);
        std::vector<Vec3> corners{{-10, 0, -10}, {10, 0, -10}, {-10, 0, 10}, {10, 0, 10}};
        std::vector<int> triangles{0, 2, 3, 0, 3, 1};
        Navigation::Add(NavMeshData::Build(corners, triangles, {}));
        BindClass<MapHelper>("M");
    }
    ~MapHelperTest() { Navigation::Clear(); }
    template <class T>
    T Eval(const std::string& expression) {
        scripts.Run("function Eval() return " + expression + " end");
        return scripts.Function("Eval").Call<T>();
    }
};

TEST_F(MapHelperTest, ScriptsAskWhereOneCanWalk) {
    EXPECT_TRUE(
        Eval<bool>("M.CanMove(0, 0.2, 0) and M.CanMove(5, 5) and not M.CanMove(0, 3, 0) and not M.CanMove(50, 0)"));
    EXPECT_FALSE(Eval<bool>("M.CanMove('town', 0, 0, 0)"));  // no map is loaded
    EXPECT_TRUE(Eval<bool>("M.HasPath2D(-5, 0, 5, 0)"));
    EXPECT_EQ(Eval<int>("M.FindPathCorners(Vector3(-5, 0, 0), Vector3(5, 0, 0))"), 0);
    EXPECT_EQ(Eval<Vec3>("select(2, M.FindPathCorners(Vector3(-5, 0, 0), Vector3(5, 0, 0)))[2]").x, 5);
    EXPECT_TRUE(Eval<bool>("select(2, M.FindPathCorners(Vector3(-5, 0, 0), Vector3(500, 0, 0))) == nil"));
    Vec3 end;
    EXPECT_TRUE(MapHelper::PushOrPullPosition({0, 0, 0}, {3, 5, 0}, 2, false, end));
    EXPECT_NEAR(end.x, 2, 0.01f);
    EXPECT_TRUE(MapHelper::PushOrPullPosition({0, 0, 0}, {3, 5, 0}, 50, true, end));
    EXPECT_GT(end.x, -10.01f);
    EXPECT_LT(end.x, -9);
}

TEST_F(MapHelperTest, RenderSettingsAreSetByName) {
    scripts.Run(
        R"lua(M.SetRenderSettings('{"fog": true, "fogMode": "Linear", "fogColor": {"r": 0.5}, "unknown": 3, "fogDensity": 2}'))lua");
    RenderSettings& settings = RenderSettings::active();
    EXPECT_TRUE(settings.fog);
    EXPECT_EQ(settings.fogMode, FogMode::Linear);
    EXPECT_EQ(settings.fogColor.r, 0.5f);
    EXPECT_THROW(scripts.Run(R"lua(M.SetRenderSettings('{"fogMode": "Thick"}'))lua"), ScriptError);
    scripts.Run("M.SetFogParameter(true, 1, 0, 0, 1, 2, 5, 6, 0.25)");
    EXPECT_EQ(settings.fogDensity, 0.25f);
    scripts.Run("M.SetFogParameter(false, 0, 0, 0, 0, 1, 0, 0, 0)");
    EXPECT_EQ(settings.fogMode, FogMode::Exponential);
    EXPECT_EQ(Eval<Vec3>("select(2, M.CameraForward())"), Vec3::zero);
    RenderSettings::Reset();
}

}  // namespace
}  // namespace client
