#include "client/scene/MapHelper.h"

#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/frame/GameFrame.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "client/scene/ground/SceneGridConfig.h"
#include "engine/lua/ScriptClass.h"
#include "engine/lua/ScriptState.h"
#include "engine/render/RenderSettings.h"
#include "tests/engine/core/TestWorld.h"
#include "tests/entity/StandInCreature.h"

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
        Navigation::Add(NavMeshData::Build({corners, triangles}));
        BindClass<MapHelper>("M");
    }
    ~MapHelperTest() { Navigation::Clear(); }
    template <class T>
    T Eval(const std::string& expression) {
        scripts.Run("function Eval() return " + expression + " end");
        return scripts.Function("Eval").Call<T>();
    }
};

TEST_F(MapHelperTest, ScriptsFindWalkablePlacesAndPaths) {
    EXPECT_TRUE(
        Eval<bool>("M.CanMove(0, 0.2, 0) and M.CanMove(5, 5) and not M.CanMove(0, 3, 0) and not M.CanMove(50, 0)"));
    ASNodeInfoList town{.numCol = 9, .numRow = 9, .nodeArray = {{3, 0, 4, 1}}};
    SceneGridConfig::Instance().initGrid(town.Write(), "town");
    EXPECT_TRUE(Eval<bool>("M.CanMove('town', 3, 0, 4) and not M.CanMove('town', 4, 0, 4)"));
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

TEST_F(MapHelperTest, WalksEndBeforeWalls) {
    NavHit wall;
    ASSERT_TRUE(Navigation::Raycast({}, {50, 0, 0}, wall));
    const float edge = wall.position.x;
    Vec3 end;
    auto walk = [&](float ahead) { return MapHelper::GridPathOnDirection({edge - ahead, 0, 0}, {1, 0, 0}, 20, end); };
    EXPECT_FALSE(walk(0.01f));
    EXPECT_TRUE(walk(0.04f));
    EXPECT_NEAR(end.x, edge, 0.001f);
    EXPECT_TRUE(walk(3));
    EXPECT_NEAR(end.x, edge - 0.05f, 0.001f);
    EXPECT_TRUE(MapHelper::PushOrPullPosition({1, 0, 1}, {1, 9, 1}, 3, false, end))
        << "the goal lies right above, so there is no direction to go";
    EXPECT_EQ(end.xz(), Vec2(1, 1));

    std::optional<std::vector<Vec3>> corners{{{1, 2, 3}}};
    EXPECT_EQ(MapHelper::FindPathCorners({}, {500, 0, 0}, corners), 2);
    EXPECT_EQ(corners, std::nullopt) << "old corners are cleared";
}

// A map whose ground rises to the east, with a camera.
struct MapWorld : MapHelperTest {
    struct CameraRoot : Component, IMainCameraController {
        Camera* targetCamera() const override { return GetComponent<Camera>(); }
        void SetFollowTarget(const std::shared_ptr<IGameEntityPtr>&, bool) override {}
        bool GetFollowTarget(Transform*& target) const override { return target = nullptr; }
        float cameraDistance() const override { return 0; }
        float maxCameraDistance() const override { return 0; }
        BOOST_DESCRIBE_CLASS(CameraRoot, (Component), (), (), ())
    };
    SceneObject& camera = SceneObject::Create("camera");

    MapWorld() {
        Register<Camera>("Camera");
        Register<CameraRoot>("CameraRoot");
        Register<CineMapCameraAOIUpdate>("CineMapCameraAOIUpdate");
        camera.AddComponent<Camera>();
        GameFrame::SetMainMapCameraRoot(&camera.AddComponent<CameraRoot>());
        ASNodeInfoList ground;
        ground.numCol = ground.numRow = 20;
        for (int x = 0; x < 20; ++x)
            for (int z = 0; z < 20; ++z) ground.nodeArray.push_back({x, float(x) / 10, z, 1});
        GridMap::Instance().initASNodeInfoList(ground);
    }
    ~MapWorld() {
        GridMap::Release();
        GameFrame::SetMainMapCameraRoot(nullptr);
    }
};

TEST_F(MapWorld, GroundHeightsComeFromTheMap) {
    EXPECT_EQ(PhysicsUtil::GetTerrainPosition(Vec3(5, 7, 0)), Vec3(5, 0.5f, 0));
    EXPECT_EQ(PhysicsUtil::GetTerrainPosition(Vec3(-5, 7, 0)), Vec3(-5, 7, 0));
    float height = 3;
    EXPECT_FALSE(PhysicsUtil::GetTerrainPosition(Vec2(-5, 0), height));
    EXPECT_EQ(height, 0);
    EXPECT_FLOAT_EQ(MapHelper::DifferHeight(8, 0, -1, 0, 0.5f), 0.3f);
}

TEST_F(MapWorld, EffectsPlayOnTheMapCamera) {
    struct Effects : IEffectManager {
        EffectObject* played = nullptr;
        using IEffectManager::PlayEffect;
        bool PlayEffect(EffectObject*& obj, int id, int lod, int, LifeTimeType, Priority, const std::string&) override {
            obj = played = &SceneObject::Create(fmt::format("{} {}", id, lod)).AddComponent<EffectObject>();
            return true;
        }
        std::string Place() const { return played->name() + " on " + played->transform().parent()->name(); }
    };
    Register<EffectObject>("EffectObject");
    auto effects = std::make_shared<Effects>();
    auto before = std::exchange(EffectSystemLocator::effectManager, effects);
    SceneObject::Create("lens", &camera.transform());
    EXPECT_EQ(Eval<int>("M.PlayEffectOnMapCamera(5, 'lens', 2)"), -1) << "the effect's handle, which this one lacks";
    EXPECT_EQ(effects->Place(), "5 2 on lens");
    MapHelper::PlayEffectOnMapCamera(5, "nowhere", 2);
    EXPECT_EQ(effects->Place(), "5 2 on camera");
    GameFrame::SetMainMapCameraRoot(nullptr);
    EXPECT_EQ(Eval<int>("M.PlayEffectOnMapCamera(5, '', 2)"), 0);
    EffectSystemLocator::effectManager = before;
}

TEST_F(MapWorld, ScriptsAreToldOfTheCamerasDirection) {
    // This call does nothing until the camera has a CineMapCameraAOIUpdate.
    scripts.Run("M.MapCamera_SetDirectionalAOI(0.1, 30, 66, 0.95, true)");
    auto& updater = camera.AddComponent<CineMapCameraAOIUpdate>();
    updater.m_ForwardSource = &camera.transform();
    updater.m_FloatToIntMode = CineMapCameraAOIUpdate::FloatToIntMode::RoundToInt;
    scripts.Run(R"lua(
        heard = ""
        M.MapCamera_SetDirectionalAOIFunc(function(x, y, z, last) heard = heard .. x .. "," .. z .. "," .. last .. " " end)
        M.MapCamera_SetDirectionalAOI(0.1, 20, 66, 0.95, true))lua");
    auto look = [&](float heading) {
        camera.transform().SetEulerAngles({40, heading, 0});
        world.Frames(2, 0.1f);
    };
    look(0);
    EXPECT_EQ(Eval<std::string>("heard"), "") << "there is no player yet";
    PlayerAvatarControl::SetPlayerAvatar(&StandInCreature::Create("hero"));
    look(0);
    look(10);
    look(90);
    EXPECT_EQ(Eval<std::string>("heard"), "0,20,-1 20,0,-1 ");
    scripts.Run("M.MapCamera_SetDirectionalAOI(-1, 20, 66, 0.95, true)");
    look(180);
    EXPECT_EQ(Eval<std::string>("heard"), "0,20,-1 20,0,-1 ");
}

struct Glow : Component {
    int strength = 0;
    void OnEnable() override {
        for (int i = 0; i < 30; ++i) sceneObject().AddComponent<CineMapCameraAOIUpdate>();
    }
    BOOST_DESCRIBE_CLASS(Glow, (Component), (strength), (), ())
};

TEST_F(MapWorld, EnablingACameraComponentMayAddOthers) {
    Register<Glow>("Glow");
    auto& glow = camera.AddComponent<Glow>([](Glow& made) { made.SetEnabled(false); });
    scripts.Run(R"lua(M.SetCameraShaderComponent("Glow", '{"strength": 5}'))lua");
    EXPECT_TRUE(glow.enabled());
    EXPECT_EQ(glow.strength, 5);
}

TEST_F(MapHelperTest, ScriptsSetRenderSettingsByName) {
    scripts.Run(
        R"lua(M.SetRenderSettings('{"fog": true, "fogMode": "Linear", "fogColor": {"r": 0.5}, "unknown": 3, "fogDensity": 2}'))lua");
    RenderSettings& settings = RenderSettings::active();
    EXPECT_TRUE(settings.fog);
    EXPECT_EQ(settings.fogMode, FogMode::Linear);
    EXPECT_EQ(settings.fogColor.get().r, 0.5f);
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("\"unknown\"")));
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
