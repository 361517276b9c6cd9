// However a map change ends, the scripts that requested it are told exactly once.
#include "client/frame/contracts/IGameStateHub.h"
#include "client/scene/MapHelper.h"
#include "client/script_api/MessageInterface.h"
#include "client/script_api/SceneInterface.h"
#include "engine/lua/ScriptClass.h"
#include "engine/lua/ScriptState.h"
#include "tests/scene/MapWorld.h"

namespace client {
namespace {

using testing::HasSubstr;

// Throws at the step `brokenAt`, or runs `interrupt` once at the step `interruptedAt`.
struct BrokenHub : Component, IGameStateHub {
    std::string brokenAt, interruptedAt;
    std::function<void()> interrupt;
    bool hasHero = true;
    void Step(const char* name) {
        if (name == interruptedAt) std::exchange(interruptedAt, ""), interrupt();
        if (name == brokenAt) throw InvalidOperation("broken at " + brokenAt);
    }
    void LeaveSceneMap(bool) override { Step("leaving"); }
    void ChangeMode(const std::string&) override { Step("mode"); }
    void OnSceneLoadStart() override { Step("start"); }
    void EnterSceneMap(bool) override { Step("entering"); }
    bool HasPlayerRecord() override { return hasHero; }
    BOOST_DESCRIBE_CLASS(BrokenHub, (Component), (), (), ())
};

struct MapChangesTest : testing::Test {
    MapWorld world;
    ScriptState scripts;
    BrokenHub* hub;
    const int between = Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
        if (name != SceneInterface::EmptyScene_LoadSceneMode_Single) return nullptr;
        return [] {};
    });

    MapChangesTest() {
        Register<SceneInterface>("Lua.SceneInterface");
        Register<MessageInterface>("Lua.MessageInterface");
        Register<BrokenHub>("BrokenHub");
        BindClass<SceneInterface>();
        BindClass<MessageInterface>();
        SceneObject& services = SceneObject::Create("services");
        services.KeepAcrossScenes();
        world.updates->sceneObject().KeepAcrossScenes();
        hub = &services.AddComponent<BrokenHub>();
        IGameStateHub::Provide(hub);
        scripts.Run(R"(
            heard, info = "", ""
            function Go(scene, map) Lua.SceneInterface.LoadSceneMap(0, scene, 0, 0, 0, "", map, 0) end
            Lua.MessageInterface.AddEventListener(4, function(share)
                if share < 0 then heard = heard .. "4 " end
            end)
            Lua.MessageInterface.AddEventListener(59, function(scene, worked, why)
                heard, info = heard .. scene .. ":" .. tostring(worked) .. " ", why
                if next_one then next_one = next_one() end
            end))");
        world.AddMap("yard", 1, {});
        world.AddMap("field", 2, {});
        world.AddMap("damaged", 3, {.bytes = std::string("\0\0\0\0\1", 5)});
        world.AddMap("torn", 4, {});
        world.Add("extra.ab", {{"extra", "scene", "{}"}});
        world.Add("scenemap/future/config.ab", {{"config", "text", std::string("\1\0\0\0", 4)}});
        WriteAtomically(world.folder / "shipped/map/torn.ab", std::string_view("this is no bundle"));
        world.StartBundles();
    }
    ~MapChangesTest() override { Scenes::RemoveSource(between); }

    std::string Heard() {
        scripts.Run("function Heard() local all = heard heard = '' return all end");
        return scripts.Function("Heard").Call<std::string>();
    }
    // Runs the script and returns all that its callbacks received until nothing more comes.
    std::string HeardAfter(const std::string& script) {
        scripts.Run(script);
        std::string all;
        int quietFrames = 0;
        EXPECT_TRUE(world.RunUntil([&] {
            const std::string heard = Heard();
            all += heard;
            quietFrames = heard.empty() && !MapLoader::Instance()->IsLoadingMap() ? quietFrames + 1 : 0;
            return quietFrames > 30;
        }));
        return all;
    }
    std::string Info() {
        scripts.Run("function Info() return info end");
        return scripts.Function("Info").Call<std::string>();
    }
};

TEST_F(MapChangesTest, EachFailedMapChangeIsReportedOnce) {
    struct Case {
        int scene;
        const char *map, *brokenAt, *info;
    };
    for (const Case& each : std::initializer_list<Case>{{99, "yard", "", "unable to find scene_data of 99"},
                                                        {1, "nowhere", "", "scenemap/nowhere/config.ab"},
                                                        {1, "", "", "scenemap//config.ab"},
                                                        {1, "future", "", "scenemap/future/config.ab"},
                                                        {4, "torn", "", "map/torn.ab"},
                                                        {3, "damaged", "", "scenemap/3/scene_data.ab"},
                                                        {1, "yard", "leaving", "broken at leaving"},
                                                        {1, "yard", "mode", "broken at mode"},
                                                        {1, "yard", "start", "broken at start"},
                                                        {1, "yard", "entering", "broken at entering"}}) {
        hub->brokenAt = each.brokenAt;
        EXPECT_EQ(HeardAfter(fmt::format("Go({}, '{}')", each.scene, each.map)), fmt::format("4 {}:false ", each.scene))
            << each.info;
        EXPECT_THAT(Info(), HasSubstr(each.info));
        hub->brokenAt = "";
        EXPECT_EQ(HeardAfter("Go(2, 'field')"), "4 2:true ") << "after " << each.info;
        EXPECT_EQ(Scenes::active().name(), "field");
        world.TakeComplaints();
    }
}

TEST_F(MapChangesTest, MapChangeWithoutAHeroLogsWhyItWaits) {
    hub->hasHero = false;
    scripts.Run("Go(1, 'yard')");
    for (int i = 0; i < 80; ++i) world.Frame(0.1f);
    EXPECT_THAT(world.TakeComplaints(),
                testing::ElementsAre(HasSubstr("can't be loaded without the local player's record")));
    hub->hasHero = true;
    EXPECT_EQ(HeardAfter(""), "4 1:true ");
}

TEST_F(MapChangesTest, OnlyTheLastOfSeveralMapRequestsReportsItsResult) {
    constexpr std::pair<const char*, const char*> cases[]{
        {"Go(1, 'yard') Go(2, 'field')", "4 2:true "},
        {"Go(1, 'yard') Go(99, 'yard')", "4 99:false "},
        {"Go(99, 'yard') Go(1, 'yard')", "4 1:true "},
        {"Lua.SceneInterface.Load_SceneData(2) Go(1, 'nowhere')", "4 1:false "},
        {"Go(1, 'yard') next_one = function() Go(99, '') end", "4 1:true 4 99:false "},
        {"Go(99, '') next_one = function() Go(99, '') return function() Go(2, 'field') end end",
         "4 99:false 4 99:false 4 2:true "},
    };
    for (auto [script, heard] : cases) EXPECT_EQ(HeardAfter(script), heard) << script;
    scripts.Run("Go(1, 'yard')");
    world.Frames(2);
    SceneInterface::ClearSceneMap();  // The player leaves the game.
    EXPECT_EQ(HeardAfter(""), "");
    world.TakeComplaints();
}

// At different steps of a load, a script requests another map, or the player leaves the game.
TEST_F(MapChangesTest, MapRequestedDuringALoadReplacesIt) {
    for (const char* step : {"leaving", "mode", "start"}) {
        hub->interruptedAt = step;
        hub->interrupt = [&] { scripts.Run("Go(2, 'field')"); };
        EXPECT_EQ(HeardAfter("Go(1, 'yard')"), "4 2:true ") << step;
        EXPECT_TRUE(Scenes::Find("field") && !Scenes::Find("yard")) << step;
        EXPECT_EQ(LoadScene::sceneID, 2);
        EXPECT_EQ(SceneModel::Instance().sceneEnterParams().Scene_id, 2);

        hub->interruptedAt = step;
        hub->interrupt = [] { MapManager::Instance().StopLoad(); };
        EXPECT_EQ(HeardAfter("Go(1, 'yard')"), "") << step;
    }
    world.TakeComplaints();
}

TEST_F(MapChangesTest, CurrentMapReloadsWhileAnotherSceneLoads) {
    const int slow = Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
        if (name != "slow") return nullptr;
        SceneBuilder builder([] {});
        builder.prepare = [done = 0.0f](Scene&) mutable { return done += 0.1f; };
        return builder;
    });
    HeardAfter("Go(1, 'yard')");
    for (int framesBefore : {0, 4, 9}) {
        Scenes::Load("slow", LoadMode::Added);
        world.Frames(framesBefore);
        EXPECT_EQ(HeardAfter("Go(1, 'yard')"), "4 1:true ");
        EXPECT_TRUE(Scenes::Find("yard")) << framesBefore;
        MapResInfo* info;
        EXPECT_TRUE(MapManager::TryGetMapResInfo(info)) << framesBefore;
    }
    Scenes::RemoveSource(slow);
}

TEST_F(MapChangesTest, SceneAddedDuringAMapChangeStays) {
    HeardAfter("Go(1, 'yard')");
    const auto add = [] { MapHelper::LoadScence("extra.ab", "extra", false, int(LoadMode::Added), ""); };
    for (const bool isThere : {false, true}) {
        for (const char* step : {"before", "leaving", "mode", "start", "after"}) {
            if (isThere) {
                add();
                world.RunUntil([] { return Scenes::Find("extra"); });
            } else if (Scenes::Find("extra")) {
                MapHelper::UnLoadScene("extra");
                world.RunUntil([] { return !Scenes::Find("extra"); });
            }
            hub->interruptedAt = step;
            hub->interrupt = add;
            hub->Step("before");
            scripts.Run("Go(2, 'field')");
            hub->Step("after");
            EXPECT_EQ(HeardAfter(""), "4 2:true ");
            EXPECT_TRUE(Scenes::Find("extra")) << step << (isThere ? ", though it was there" : "");
            EXPECT_EQ(Scenes::active().name(), "field");
        }
    }
}

}  // namespace
}  // namespace client
