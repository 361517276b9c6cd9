// Map objects that are loaded and unloaded around the player, and triggers that the player sets off.
#include "client/effects/play/HowEffectsEnd.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/scene/camera/CineMapCamera.h"
#include "client/scene/live/SceneObjectOctreeLayer.h"
#include "client/scene/objects/SEFader.h"
#include "client/scene/objects/SERuntimeLoadObject.h"
#include "client/scene/objects/SESceneCullGroupManager.h"
#include "client/scene/objects/SceneFollowers.h"
#include "client/scene/objects/SceneSoundObj.h"
#include "engine/audio/AudioSource.h"
#include "engine/tween/Tween.h"
#include "tests/scene/MapWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct LiveMapTest : testing::Test {
    MapWorld world;
    std::shared_ptr<SESceneData> data = std::make_shared<SESceneData>();

    void SetUp() override {
        world.Add("lamp.ab",
                  {{"Lamp", "template", R"({"components": {"SERuntimeMapObject": {"m_useSetActive": true}}})"}});
        world.Add("brook.ab", {{"Brook", "template", R"({"components": {"AudioSource": {}}})"}});
        world.Add("mill.ab", {{"Mill", "template", R"({"components": {"SceneAnimationObj": {}}})"}});
        world.Add("show.ab", {{"Show", "template", R"({"components": {"DynamicObjBase": {}}})"}});
        world.Add("barrier.ab", {{"Barrier", "template", R"({"components": {"SERuntimeMapObject": {}},
                                    "children": [{"components": {"DynamicObjBase": {"_index": 3, "_removeTime": 1}},
                                                  "children": [{"name": "Part"}]}]})"}});
        world.Add("gate.ab", {{"Gate", "template", R"({"components": {"SERuntimeMapObject": {"m_useSetActive": true},
                                    "DynamicObjBase": {"_index": 3, "_removeTime": 1}}, "children": [{"name": "Part"}]})"}});
        world.Add("fireworks.ab", {{"Fireworks", "template", R"({"components": {"SERuntimeMapObject": {}},
                                    "children": [{"active": false,
                                                  "components": {"DynamicObjBase": {"_index": 3, "_removeTime": 1}},
                                                  "children": [{"name": "Part"}]}]})"}});
        world.StartBundles();
    }

    SceneObjectLayer::Objects Row(int count, const std::string& bundle = "lamp.ab") {
        for (int i = 0; i < count; ++i)
            data->SceneChunkList.push_back(
                {.name = "Lamp", .assetBundleName = bundle, .position = {float(i), 0, 10}, .activeBoundRadius = 1});
        SceneObjectLayer::Objects objects;
        for (const SceneObjConfig& config : data->SceneChunkList)
            objects.push_back(std::make_shared<LiveSceneObj>(std::shared_ptr<const SceneObjConfig>(data, &config)));
        return objects;
    }
    static int Shown(const SceneObjectLayer::Objects& objects) {
        return int(std::count_if(objects.begin(), objects.end(), [](const auto& object) {
            return object->isLoading() || (object->renderObject() && object->renderObject()->IsObjActive());
        }));
    }
};

TEST_F(LiveMapTest, StreamedObjectsComeAndGoAFewAtATime) {
    Camera& eye = SceneObject::Create("eye").AddComponent<Camera>();
    const SceneObjectLayer::Objects lamps = Row(5);
    SceneObjectLayer layer(eSceneLayer::eObject, lamps, true);
    layer.SetCamera(&eye);
    auto look = [&](float heading) {
        eye.transform().SetEulerAngles({0, heading, 0});
        CullingGroup::UpdateFor(eye);
    };
    auto check = [&](float seconds) {
        world.Frame(seconds);
        layer.CheckVisible({}, 0);
        return Shown(lamps);
    };
    look(10);
    EXPECT_EQ(check(0.1f), 4);
    EXPECT_EQ(check(0.1f), 5);
    ASSERT_TRUE(world.RunUntil([&] { return lamps[4]->renderObject(); }));
    look(180);
    look(10);
    look(180);
    EXPECT_EQ(check(0.5f), 5);
    EXPECT_EQ(check(0.6f), 3) << "two objects leave per second";
    look(10);
    EXPECT_EQ(check(0.1f), 5) << "the view returns before the others have left";
    layer.Kill();
    EXPECT_EQ(check(1.1f), 5) << "the objects go with the scene";
}

TEST_F(LiveMapTest, NearestObjectsComeFirstAndLeaveLast) {
    Camera& eye = SceneObject::Create("eye").AddComponent<Camera>();
    eye.transform().SetPosition({39, 0, -90});
    const SceneObjectLayer::Objects lamps = Row(40);
    SceneObjectLayer layer(eSceneLayer::eObject, lamps, true);
    layer.SetCamera(&eye);
    const auto look = [&](float heading) {
        eye.transform().SetEulerAngles({0, heading, 0});
        CullingGroup::UpdateFor(eye);
    };
    const auto check = [&](float seconds) {
        world.Frame(seconds);
        layer.CheckVisible({}, 0);
        layer.CheckInvisibleTimeout();
    };
    look(0);
    check(0.1f);
    EXPECT_EQ(Shown({lamps.end() - 4, lamps.end()}), 4);
    ASSERT_TRUE(world.RunUntil([&] {
        check(0.1f);
        return std::ranges::all_of(lamps, [](const auto& lamp) { return lamp->renderObject() != nullptr; });
    }));
    look(180);
    check(1.1f);
    EXPECT_EQ(Shown({lamps.begin(), lamps.begin() + 2}), 0);
    EXPECT_EQ(Shown(lamps), 38);
    const auto remain = [&] {
        for (int i = 0; i < 60; ++i) check(1.1f);
        return std::ranges::count_if(lamps, [](const auto& lamp) { return lamp->renderObject() != nullptr; });
    };
    eye.transform().SetPosition({39, 0, -80});
    EXPECT_EQ(remain(), 40) << "objects behind the camera can still stop it";
    EXPECT_EQ(Shown(lamps), 0);
    look(0);
    check(0.1f);
    EXPECT_EQ(Shown(lamps), 32) << "objects that are still loaded only have to be switched on";
    look(180);
    eye.transform().SetPosition({39, 0, -200});
    EXPECT_EQ(remain(), 0) << "distant objects that weren't seen for long are released";
}

// The map's camera sees the first lamp and is then switched off. The cut-scene's camera moves from the second to the
// third one, both far away.
TEST_F(LiveMapTest, CutSceneShowsOtherPartsOfTheMapWhileTheHerosStays) {
    for (const float place : {10, 2000, 4000})
        data->SceneChunkList.push_back(
            {.name = "Lamp", .assetBundleName = "lamp.ab", .position = {0, 0, place}, .activeBoundRadius = 1});
    const SceneObjectLayer::Objects lamps = Row(0);
    MapManager::Instance().AddSceneObjectLayer(eSceneLayer::eObject, lamps, true);
    SceneObject& root = SceneObject::Create("root");
    SceneObject::Create("eye", &root.transform()).AddComponent<Camera>();
    CameraStateModule& states = root.AddComponent<CineMapCamera>().cameraStateModule();
    Camera& film = SceneObject::Create("film").AddComponent<Camera>();
    film.SetEnabled(false);
    const auto shown = [&] {
        for (int i = 0; i < 40; ++i) {
            world.Frame(1.1f);
            for (Camera* each : Camera::all()) CullingGroup::UpdateFor(*each);
        }
        std::vector<int> all;
        for (const auto& lamp : lamps) all.push_back(Shown({lamp}));
        return all;
    };
    EXPECT_THAT(shown(), ElementsAre(1, 0, 0));
    film.SetEnabled(true);
    for (const bool mapsIsOn : {true, false}) {
        states.Push(CameraStateType::CutScene, mapsIsOn);
        film.transform().SetPosition({0, 0, 1990});
        EXPECT_THAT(shown(), ElementsAre(1, 1, 0)) << mapsIsOn;
        film.transform().SetPosition({0, 0, 3990});
        EXPECT_THAT(shown(), ElementsAre(1, 0, 1)) << mapsIsOn;
    }
    film.SetEnabled(false);
    EXPECT_THAT(shown(), ElementsAre(1, 0, 0));
}

TEST_F(LiveMapTest, ObjectHiddenWhileLoadingStaysHidden) {
    const SceneObjectLayer::Objects lamps = Row(1);
    LiveSceneObj& lamp = *lamps[0];
    lamp.OnEnterBound();
    lamp.OnEnterBound();
    lamp.OnLeaveBound();
    ASSERT_TRUE(world.RunUntil([&] { return lamp.renderObject(); }));
    EXPECT_EQ(Shown(lamps), 0);
    const Ref<SceneObject> first = &dynamic_cast<Component*>(lamp.renderObject())->sceneObject();
    lamp.OnEnterBound();
    EXPECT_EQ(Shown(lamps), 1);
    lamp.OnLeaveBound();
    world.Frame(31);
    lamp.CheckInvisibleTimeout();
    world.Frame(0.1f);
    EXPECT_FALSE(first);
    lamp.OnEnterBound();
    ASSERT_TRUE(world.RunUntil([&] { return lamp.renderObject(); })) << "the object is loaded again";
    lamp.OnLeaveBound();
    lamp.Kill();
    lamp.OnEnterBound();
    EXPECT_EQ(Shown(lamps), 0);
}

// Some components only end an animation or remove their children when they are released. Barriers that have fallen must
// not stand again when the player looks back.
TEST_F(LiveMapTest, SceneryIsReleasedAsAWholeUnlessTriggersCanChangeIt) {
    Row(1, "mill.ab");
    Row(1, "show.ab");
    for (const std::shared_ptr<LiveSceneObj>& piece : Row(1, "barrier.ab")) {
        const std::string& bundle = piece->config().assetBundleName;
        piece->OnEnterBound();
        ASSERT_TRUE(world.RunUntil([&] { return piece->renderObject(); })) << bundle;
        const Ref<SceneObject> shown = &dynamic_cast<Component*>(piece->renderObject())->sceneObject();
        piece->OnLeaveBound();
        world.Frame(31);
        piece->CheckInvisibleTimeout();
        world.Frame(0.1f);
        EXPECT_EQ(bool(shown), bundle == "barrier.ab") << bundle;
    }
}

TEST_F(LiveMapTest, FireworksOfATriggerAreSeenAtEachVisitButAFallenBarrierStaysAway) {
    for (const char* bundle : {"fireworks.ab", "barrier.ab"}) {
        const std::shared_ptr<LiveSceneObj> piece = Row(1, bundle).back();
        const auto visit = [&] {
            piece->OnEnterBound();
            ASSERT_TRUE(world.RunUntil([&] { return piece->renderObject(); })) << bundle;
            MapManager::Instance().SetTriggerObjActive(3, true);
        };
        visit();
        EXPECT_TRUE(SceneObject::Find("Part")) << bundle;
        world.Frames(2, 1.1f);
        EXPECT_FALSE(SceneObject::Find("Part")) << bundle;
        piece->OnLeaveBound();
        world.Frame(31);
        piece->CheckInvisibleTimeout();
        world.Frame(0.1f);
        visit();
        EXPECT_EQ(SceneObject::Find("Part") != nullptr, bundle == std::string("fireworks.ab")) << bundle;
        world.Frames(2, 1.1f);
    }
}

TEST_F(LiveMapTest, GateThatOpensOutOfSightStaysOpen) {
    const std::shared_ptr<LiveSceneObj> gate = Row(1, "gate.ab").back();
    gate->OnEnterBound();
    ASSERT_TRUE(world.RunUntil([&] { return gate->renderObject(); }));
    gate->OnLeaveBound();
    MapManager::Instance().SetTriggerObjActive(3, true);
    world.Frames(2, 1.1f);
    world.Frame(31);
    gate->CheckInvisibleTimeout();
    world.Frame(0.1f);
    gate->OnEnterBound();
    ASSERT_TRUE(world.RunUntil([&] { return gate->renderObject(); }));
    EXPECT_FALSE(SceneObject::Find("Part"));
}

TEST_F(LiveMapTest, ServersListForAMapThatWasLeftIsIgnored) {
    data->triggetRects.TryAdd(1, {.id = 1, .tag = 1, .right = 4, .top = 4});
    MapManager& map = MapManager::Instance();
    map.SetTriggerRects(data, nullptr);
    EXPECT_TRUE(map.SetObstacleActive({1}));
    map.PrepareForLoading(true);
    EXPECT_FALSE(map.SetObstacleActive({1}));
}

TEST_F(LiveMapTest, MissingObjectAppearsOnceItsBundleIsThere) {
    const fs::path file = world.folder / "shipped/lamp.ab", away = world.folder / "away.ab";
    fs::rename(file, away);
    const SceneObjectLayer::Objects lamps = Row(1);
    lamps[0]->OnEnterBound();
    ASSERT_TRUE(world.RunUntil([&] { return !lamps[0]->isLoading(); }));
    EXPECT_FALSE(lamps[0]->renderObject());
    fs::rename(away, file);
    const auto stands = [&] {
        world.Frame(1);
        return lamps[0]->renderObject() != nullptr;
    };
    EXPECT_TRUE(world.RunUntil(stands)) << "while the player stands before the object";
    world.TakeComplaints();
}

TEST_F(LiveMapTest, FadingEffectRestartsWhenItIsSeenAgain) {
    Tweens::Install(world);
    Register<ParticleSystemLoopController>("ParticleSystemLoopController");
    SceneObject& fire = SceneObject::Create("fire");
    fire.AddComponent<ParticleSystemLoopController>().SleepDelay = 1;
    ISceneObj& shown = fire.AddComponent<SERuntimeParticleSystem>();
    shown.SetObjActive(true);
    shown.SetObjActive(false);
    world.Frame(0.5f);
    EXPECT_TRUE(fire.activeSelf() && !shown.IsObjActive());
    shown.SetObjActive(true);
    world.Frames(3, 0.5f);
    EXPECT_TRUE(shown.IsObjActive());
    shown.SetObjActive(false);
    world.Frames(3, 0.5f);
    EXPECT_FALSE(fire.activeSelf());
}

TEST_F(LiveMapTest, OnlyEffectsAreHiddenUntilTheirMapTriggerFires) {
    for (const eSceneLayer id : {eSceneLayer::eObject, eSceneLayer::eEffect, eSceneLayer::eAudio3D}) {
        data->SceneChunkList = {
            {.name = "Lamp", .assetBundleName = "lamp.ab", .isTriggerReferenced = true, .activeBoundRadius = 1}};
        const SceneObjectLayer::Objects lamps = Row(0);
        SceneObjectLayer layer(id, lamps, false);
        layer.CheckVisible({}, 5);
        EXPECT_EQ(Shown(lamps), id != eSceneLayer::eEffect);
        layer.HideAllTriggeredEffects();
        EXPECT_EQ(Shown(lamps), id != eSceneLayer::eEffect);
        EXPECT_TRUE(world.RunUntil([&] { return !lamps[0]->isLoading(); }));
    }
}

TEST_F(LiveMapTest, RenderersDisabledByTheAuthorStayOff) {
    SceneObject& house = SceneObject::Create("house");
    const auto add = [&](const char* name, bool isLit) -> MeshRenderer& {
        MeshRenderer& lamp = SceneObject::Create(name, &house.transform()).AddComponent<MeshRenderer>();
        lamp.SetEnabled(isLit);
        return lamp;
    };
    MeshRenderer &lit = add("lit", true), &dark = add("dark", false);
    auto& piece = house.AddComponent<SERuntimeMapObject>();
    auto& fader = house.AddComponent<SEFader>();
    auto& sphere = house.AddComponent<SERendererEnableSphere>();
    SESceneCullGroup group;
    group.renderers = {&lit, &dark};
    const std::pair<const char*, std::function<void(bool shown)>> ways[] = {
        {"streamed", [&](bool shown) { piece.SetObjActive(shown); }},
        {"faded", [&](bool shown) { fader.SetFade(shown ? 1 : 0); }},
        {"in view", [&](bool shown) { sphere.SetVisible(shown); }},
        {"near", [&](bool shown) { group.ForceEnable(shown); }}};
    for (const auto& [name, show] : ways) {
        for (const bool shown : {true, false, true}) {
            show(shown);
            EXPECT_EQ(lit.enabled(), shown) << name;
            EXPECT_FALSE(dark.enabled()) << name;
        }
    }
}

TEST_F(LiveMapTest, MapSoundsAreLoadedOnlyNearThePlayer) {
    Register<AudioSource>("engine.AudioSource");
    data->SceneChunkList.push_back({.name = "Brook",
                                    .assetBundleName = "brook.ab",
                                    .position = {20, 5, 0},
                                    .configJsonData = SceneObjJson{SceneObjAudio{.volume = 0.5f}},
                                    .activeBoundRadius = 100});
    const SceneObjectLayer::Objects sounds = Row(0);
    MapManager& map = MapManager::Instance();
    map.AddSceneObjectLayer(eSceneLayer::eAudio3D, sounds, false);
    SceneObject& hero = SceneObject::Create("hero");
    LocalPlayer::SetTransform(&hero.transform());
    world.Frames(3, 0.03f);
    EXPECT_EQ(Shown(sounds), 0);
    hero.transform().SetPosition({11, 0, 0});
    ASSERT_TRUE(world.RunUntil([&] { return sounds[0]->renderObject(); }))
        << "a player who arrives and stands still hears the sound, too";
    const Ref<SceneObject> brook = SceneObject::Find("Brook");
    EXPECT_EQ(brook->GetComponent<AudioSource>()->volume, 0.5f);
    hero.transform().SetPosition({0, 0, 0});
    world.Frames(3, 0.03f);
    EXPECT_EQ(Shown(sounds), 0);
    world.Frames(11, 1);
    EXPECT_FALSE(brook) << "a hidden sound is removed after 10 s";
}

TEST_F(LiveMapTest, OctreeLayerShowsWhatTheCameraSees) {
    Camera& eye = SceneObject::Create("eye").AddComponent<Camera>();
    const SceneObjectLayer::Objects lamps = Row(3);
    SceneObjectOctreeLayer layer(eSceneLayer::eObject, lamps, {64, 64, 64});
    layer.mainCamera = &eye;
    layer.CheckVisible({}, 0);
    EXPECT_EQ(Shown(lamps), 3);
    ASSERT_TRUE(world.RunUntil([&] { return lamps[2]->renderObject(); }));
    eye.transform().SetEulerAngles({0, 180, 0});
    for (int left : {3, 2, 1}) {
        layer.CheckVisible({}, 0);
        EXPECT_EQ(Shown(lamps), left);
        world.Frame(1.1f);
    }
}

TEST_F(LiveMapTest, TriggersNotifyScriptsAndAreUsedUp) {
    SceneObject& root = SceneObject::Create("Triggers");
    auto add = [&](float x, int uses) {
        SceneObject& object = SceneObject::Create("trigger", &root.transform());
        object.transform().SetPosition({x, 0, 0});
        object.AddComponent<AreaTrigger>([&](AreaTrigger& trigger) {
            trigger.triggetType = TriggerType::Lua;
            trigger._eventID = int(x);
            trigger._triggerSize = 2;
            trigger._totalUseCount = uses;
        });
    };
    add(10, 1);
    add(20, 2);
    auto& manager = root.AddComponent<AreaTriggerManager>();
    manager.Init();
    std::vector<std::string> heard;
    AreaTriggerManager::onAreaEvent = [&](int type, int eventID, int index) {
        heard.push_back(fmt::format("{} {} {}", type, eventID, index));
    };
    SceneObject& hero = SceneObject::Create("hero");
    LocalPlayer::SetTransform(&hero.transform());
    auto walk = [&](std::initializer_list<float> places) {
        for (float x : places) {
            hero.transform().SetPosition({x, 0, 0});
            world.Frames(3);
        }
        return std::exchange(heard, {});
    };
    EXPECT_THAT(walk({10, 0}), IsEmpty()) << "the scripts aren't ready";
    MapManager::Instance().SetSceneReadyInGameLogic(true);
    EXPECT_THAT(walk({10, 0, 10, 0}), ElementsAre("1 10 0", "3 10 0"));
    EXPECT_THAT(walk({20, 30, 20, 30, 20}), ElementsAre("1 20 1", "3 20 1", "1 20 1", "3 20 1"));
    manager.Init();
    for (const float x : {20, 30}) {
        hero.transform().SetPosition({x, 0, 0});
        manager.AreaCheck();
    }
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("1 20 1", "3 20 1")) << "the hero has left by the next check";
    SceneObject& more = SceneObject::Create("more");
    more.AddComponent<AreaTrigger>([](AreaTrigger& trigger) { trigger.triggetType = TriggerType::Lua; });
    manager.AddTrigger(more);
    walk({0});
    manager.OnLeaveScene();
    EXPECT_THAT(heard, ElementsAre("3 -1 2"));
    AreaTriggerManager::onAreaEvent = [&](int, int, int) { manager.ClearTrigger(); };
    manager.Init();
    walk({10});  // The listener removes all triggers while it is called, as it happens when the player leaves the map.
    AreaTriggerManager::onAreaEvent = nullptr;
    MapManager::Instance().SetSceneReadyInGameLogic(false);
}

TEST_F(LiveMapTest, ObstacleValueSelectsWhichGateIsOpen) {
    SceneObject& root = SceneObject::Create("map");
    MapResInfo& info = root.AddComponent<MapResInfo>();
    info._selectiveObstacleRoot = &root;
    std::vector<NavMeshObstacle*> gates;
    for (int value : {1, 2}) {
        SceneObject& gate = SceneObject::Create("gate", &root.transform());
        gates.push_back(&gate.AddComponent<NavMeshObstacle>());
        gate.AddComponent<SelectiveObstacle>([&](SelectiveObstacle& made) { made.mValue = value; });
    }
    MapManager& map = MapManager::Instance();
    map.SetMapResInfo(&info);
    map.ShowSelectiveObstacle(3, 2);  // The gates aren't known yet, but the call is remembered.
    map.InitSelectiveObstacle();
    EXPECT_TRUE(gates[0]->enabled() && !gates[1]->enabled());
    map.HideSelectiveObstacle(3, 2);
    EXPECT_TRUE(!gates[0]->enabled() && gates[1]->enabled());
    map.ClearSelectiveObstacle();
    EXPECT_EQ(root.transform().childCount(), 0);
    map.ShowSelectiveObstacle(0, 0);
}

TEST_F(LiveMapTest, MapObjectsActivatedByNumberEndAfterTheirTime) {
    SceneObject& piece = SceneObject::Create("piece");
    SceneObject& fireworks = SceneObject::Create("fireworks", &piece.transform());
    SceneObject::Create("rocket", &fireworks.transform());
    fireworks.SetActive(false);
    fireworks.AddComponent<DynamicObjBase>([](DynamicObjBase& made) {
        made._index = 3;
        made._removeTime = 1;
    });
    MapManager::Instance().SetTriggerObjActive(3, true);
    MapManager::Instance().SetTriggerObjActive(4, true);
    EXPECT_TRUE(fireworks.activeSelf()) << "the object was inactive in a piece that was loaded later";
    world.Frames(2, 0.4f);
    EXPECT_EQ(fireworks.transform().childCount(), 1);
    world.Frames(2, 0.4f);
    EXPECT_EQ(fireworks.transform().childCount(), 0);
    DestroyImmediate(fireworks);
    EXPECT_FALSE(MapManager::Instance().GetTriggerredObjByIndex(3));
}

TEST_F(LiveMapTest, DistantDecorationStopsItsAnimationAndIsThenHidden) {
    SceneObject& eye = SceneObject::Create("eye");
    eye.SetTag("MainCamera");
    eye.AddComponent<Camera>();
    SceneObject& mill = SceneObject::Create("mill");
    mill.transform().SetPosition({0, 0, 30});
    MeshRenderer& wheel = mill.AddComponent<MeshRenderer>();
    Animator& turning = mill.AddComponent<Animator>();
    mill.AddComponent<SESceneCullGroupManager>([&](SESceneCullGroupManager& made) {
        made.m_SESceneCullLOD = {{40, true}, {80, true, true}};
        SESceneCullGroup& group = made.m_SESceneCullGroup.emplace_back();
        group.renderers = {&wheel, nullptr};
        group.animator = {&turning};
        group.packedBounds = {0, 0, 30, 5};
    });
    world.Frames(2);
    for (auto [distance, moves, isDrawn] : {std::tuple(200, false, false), {100, false, true}, {30, true, true}}) {
        eye.transform().SetPosition({0, 0, 30 - float(distance)});
        CullingGroup::UpdateFor(*eye.GetComponent<Camera>());
        EXPECT_EQ(turning.enabled(), moves) << distance;
        EXPECT_EQ(wheel.enabled(), isDrawn) << distance;
    }
    eye.transform().SetPosition({0, 0, -170});
    CullingGroup::UpdateFor(*eye.GetComponent<Camera>());
    auto& film = SceneObject::Create("film").AddComponent<Camera>();
    world.Frame(0.02f);
    CullingGroup::UpdateFor(film);
    EXPECT_TRUE(wheel.enabled()) << "a cut-scene's camera is near";
    DestroyImmediate(film);
    eye.transform().SetPosition({});

    auto& sphere = mill.AddComponent<SERendererEnableSphere>();
    world.Frame(0.02f);
    CullingGroup::UpdateFor(*eye.GetComponent<Camera>());
    EXPECT_TRUE(sphere.visible());
    eye.transform().SetEulerAngles({0, 180, 0});
    CullingGroup::UpdateFor(*eye.GetComponent<Camera>());
    EXPECT_FALSE(sphere.visible() || wheel.enabled());
    DestroyImmediate(mill);
    EXPECT_EQ(MapManager::Instance().spheres().count(), 0);
}

TEST_F(LiveMapTest, ObjectsStickToTheGroundOrFollowThePlayer) {
    ASNodeInfoList grid{.numCol = 9, .numRow = 9, .nodeArray = {{3, 2, 4, 7}}};
    GridMap::Instance().initASNodeInfoList(grid);
    SceneObject &branch = SceneObject::Create("branch"), &leaf = SceneObject::Create("leaf", &branch.transform());
    branch.transform().SetPosition({0.1f, 0.7f, 0.3f});
    branch.transform().SetEulerAngles({0, 90, 0});
    leaf.transform().SetPosition({3, 9, 4});
    leaf.AddComponent<GroundDetection>([](GroundDetection& made) {
        made.detectMode = GroundDetection::DetectMode::DetectPos;
        made.offset = {0.25f, 0.5f, 0};
    });
    const auto awayFrom = [&](const Vec3& place) { return Distance(leaf.transform().position(), place); };
    SceneObject& cloud = SceneObject::Create("cloud");
    cloud.AddComponent<PlayerPositionSync>().syncZ = true;
    SceneObject& hero = SceneObject::Create("hero");
    hero.transform().SetPosition({5, 6, 7});
    LocalPlayer::SetTransform(&hero.transform());
    world.Frames(3);
    EXPECT_LT(awayFrom({3.25f, 2.5f, 4}), 1e-3f);
    EXPECT_EQ(cloud.transform().position(), Vec3(0, 0, 7));
    leaf.transform().SetPosition({40, 9, 4});
    world.Frames(3);
    EXPECT_LT(awayFrom({40.25f, 9.5f, 4}), 1e-3f) << "it rises where there is no ground";
    for (int i = 0; i < 3; ++i) {
        leaf.transform().SetPosition(leaf.transform().position() + Vec3::forward);
        world.Frame(0.02f);
    }
    EXPECT_LT(awayFrom({40.25f, 9.5f, 7}), 1e-3f) << "it rises or slides while it moves";
}

TEST_F(LiveMapTest, DamagedTriggerTreeDoesNotBlockLeavingTheMap) {
    AddBehaviourKinds();
    SceneObject& root = SceneObject::Create("Triggers");
    const Strong<ExternalBehaviour> torn = MakeAsset<ExternalBehaviour>("torn", "{");
    for (TriggerType type : {TriggerType::BehaviourTree, TriggerType::Lua}) {
        SceneObject& object = SceneObject::Create("trigger", &root.transform());
        object
            .AddComponent<BehaviourTree>([&](BehaviourTree& tree) {
                tree.group = 1;
                tree.startWhenEnabled = false;
            })
            .SetExternalBehaviour(torn);
        object.AddComponent<AreaTrigger>([&](AreaTrigger& trigger) { trigger.triggetType = type; });
    }
    auto& manager = root.AddComponent<AreaTriggerManager>();
    manager.Init();
    SceneObject& hero = SceneObject::Create("hero");
    LocalPlayer::SetTransform(&hero.transform());
    MapManager::Instance().SetSceneReadyInGameLogic(true);
    world.Frames(3);
    int left = 0;
    AreaTriggerManager::onAreaEvent = [&](int type, int, int) { left += type == 3; };
    EXPECT_NO_THROW(manager.OnLeaveScene());
    EXPECT_EQ(left, 1);
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
    AreaTriggerManager::onAreaEvent = nullptr;
    MapManager::Instance().SetSceneReadyInGameLogic(false);
}

TEST_F(LiveMapTest, BarriersShareTheirEffectUntilTheLastIsGone) {
    data->SceneEffectList.push_back({.name = "Thorns", .assetBundleName = "lamp.ab", .isTriggerReferenced = true});
    for (int id : {1, 2, 3})
        data->triggetRects.TryAdd(id, {.id = id, .tag = id == 3 ? 2 : 1, .right = 4, .top = 4, .args = {"Thorns"}});
    const auto thorns =
        std::make_shared<LiveSceneObj>(std::shared_ptr<const SceneObjConfig>(data, &data->SceneEffectList[0]));
    const SceneObjectLayer layer(eSceneLayer::eEffect, {thorns}, false);
    MapManager& map = MapManager::Instance();
    map.SetTriggerRects(data, &layer);
    map.SetObstacleActive({1, 2});
    map.ActiveEventTrigger(3);
    ASSERT_TRUE(world.RunUntil([&] { return thorns->renderObject(); }));
    map.SetObstacleActive(2, 0);
    EXPECT_TRUE(thorns->renderObject()->IsObjActive()) << "the first barrier still stands";
    map.SetObstacleActive(1, 0);
    EXPECT_TRUE(thorns->renderObject()->IsObjActive()) << "an event still uses the effect";
    map.HideAllTriggeredEffects();
    map.SetObstacleActive({});
    EXPECT_TRUE(thorns->renderObject()->IsObjActive()) << "the server removed only the barriers";
    map.SetTriggerRects(data, &layer);
    EXPECT_TRUE(thorns->renderObject()->IsObjActive()) << "the event goes on with the new data";
    map.DisactiveEventTrigger(3);
    EXPECT_FALSE(thorns->renderObject()->IsObjActive());
    map.ActiveEventTrigger(3);
    map.SetTriggerRects(std::make_shared<SESceneData>(), &layer);
    EXPECT_FALSE(thorns->renderObject()->IsObjActive()) << "the new data has no such event";
}

}  // namespace
}  // namespace client
