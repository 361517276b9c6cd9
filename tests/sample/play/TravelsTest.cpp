// Map changes in any order and at any moment, with the sample's own maps and scripts.
#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/gui/maps/UIAreaMapItem.h"
#include "client/scene/SceneModel.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/MapLoader.h"
#include "client/script_api/SceneInterface.h"
#include "engine/core/Naming.h"
#include "engine/core/Scene.h"
#include "engine/input/Input.h"
#include "engine/lua/ScriptState.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/Text.h"
#include "tests/sample/play/ValleyGame.h"

namespace client {
namespace {

constexpr int village = 1, meadow = 2;

struct MapChanges : testing::Test {
    std::unique_ptr<ValleyGame> game;
    Random chance{11};
    std::map<std::string, int> steps;  // how often each kind of step took effect

    void SetUp() override {
        game = std::make_unique<ValleyGame>();
        game->Play(sample::Evening::Login());
        game->valley.reset();  // From now on no server decides where the hero is.
        // Travel(map) sends the hero to a map, as the server would; without an argument, to the other map. TurnBack()
        // sends the hero back while a map loads.
        ScriptState::current().Run(R"(
            local there, left = 1, 0
            function Travel(scene)
                there = scene or 3 - there
                OnRecvPacket(200, 3, there, 50, 50)
            end
            function TurnBack(after) left = after end
            Lua.MessageInterface.AddEventListener(GlobalEventType.EVT_MAP_LOADING, function()
                left = left - 1
                if left == 0 then Travel() end
            end)
        )");
    }
    static void Run(const std::string& script) { ScriptState::current().Run(script); }
    static bool IsLoading() { return MapLoader::Instance()->IsLoadingMap(); }

    void Arrive(int scene, const char* name) {
        // The scripts ignore a request for the map that is loading already, so the other map is requested first.
        Run(fmt::format("Travel({}) Travel()", village + meadow - scene));
        ASSERT_TRUE(game->Until([&] { return !IsLoading() && Scenes::active().name() == name; }));
        game->Pass(5);
    }
    // Counts everything that belongs to maps: objects by scene, layers, obstacles and bundles.
    static std::map<std::string, int> Things() {
        std::map<std::string, int> things;
        for (const auto& scene : Scenes::all())
            for (SceneObject* root : scene->roots()) things["objects of " + scene->name()] += int(root->Tree().size());
        for (eSceneLayer layer : {eSceneLayer::eObject, eSceneLayer::eEffect, eSceneLayer::eAudio3D})
            things["layers"] += bool(MapManager::Instance().GetSceneObjectLayer(layer));
        for (NavMeshObstacle* obstacle : SceneObject::FindComponents<NavMeshObstacle>())
            things["obstacle " + obstacle->name()] += obstacle->activeAndEnabled();
        for (const auto& [name, bundle] : AssetBundleCacheManager::Instance().loadedAssetBundles())
            things["bundle " + name] = 1;
        return things;
    }

    void Step() {
        switch (chance.Range(0, 8)) {
            case 0:
            case 1:
                ++steps[IsLoading() ? "another map instead" : "another map"];
                return Run("Travel()");
            case 2:
                ++steps["back from inside a script's event"];
                return Run(fmt::format("Travel() TurnBack({})", chance.Range(1, 20)));
            case 3:
                if (IsLoading()) ++steps["stopped"];
                return MapManager::Instance().StopLoad();
            case 4:
                if (IsLoading()) return;
                ++steps["the data anew"];
                return SceneInterface::Load_SceneData(chance.Range(village, meadow + 1));
            case 5:
                ++steps["left"];
                return SceneInterface::ClearSceneMap();
            default:
                for (int frames = chance.Range(1, 25); frames > 0; --frames) game->Frame();
        }
    }
};

TEST_F(MapChanges, RandomMapChangesLeaveNothingBehind) {
    Arrive(meadow, "Meadow");
    Arrive(village, "Village");
    const std::map<std::string, int> before = Things();
    for (int i = 0; i < 80; ++i) Step();
    Run("TurnBack(0)");
    Arrive(meadow, "Meadow");
    Arrive(village, "Village");
    std::map<std::string, int> more = Things();
    for (const auto& [what, count] : before) more[what] -= count;
    std::erase_if(more, [](const auto& each) { return each.second == 0; });
    EXPECT_THAT(more, testing::IsEmpty()) << "something was left behind";
    EXPECT_THAT(game->errors, testing::IsEmpty());
    for (const auto& [what, count] : steps) {
        fmt::print("{:4} x {}\n", count, what);
        EXPECT_GT(count, 0);
    }
}

TEST_F(MapChanges, HeroMayReturnAfterLeavingDuringACutScene) {
    Arrive(meadow, "Meadow");
    Arrive(village, "Village");
    Run("require('lua.tale').Tell(function() end)");
    ASSERT_TRUE(game->Until([] { return SceneObject::Find("Duel(Clone)"); }));
    ApplicationStateController::ChangeState(eApplicationState::eLogin);
    game->Pass(1);
    EXPECT_FALSE(SceneObject::Find("Duel(Clone)"));
    Arrive(meadow, "Meadow");
    Arrive(village, "Village");
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

// ---- walking, as far as the server allows it

using sample::Hand;

Vec2 HeroPlace() {
    const Creature* hero = EntityManager::MainPlayer();
    return hero ? Vec2{hero->GetPosition3D().x, hero->GetPosition3D().z} : Vec2::zero;
}

TEST(HeroTravels, TapOnTheOtherMapLeadsToThatSpot) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    game.Play(Hand::Press(KeyCode('m')));
    game.Play(Hand::Touch("AreaMap/View/List/Map2"));
    game.Pass(1);
    game.TakePicture("OtherMap");
    game.Play(Hand::Touch("AreaMap/View/List/Place1"));  // Selects the place where the meadow's slimes are.
    game.Play(Hand::See("MapLoadingScreen"));
    const Ref<Slider> bar = SceneObject::Find("MapLoadingScreen")->GetComponentInChildren<Slider>();
    float before = 0;
    while (bar && Hand::Sees("MapLoadingScreen")) {
        EXPECT_GE(bar->value(), before) << "the loading bar must not fall back";
        before = bar->value();
        game.Frame();
    }
    EXPECT_EQ(before, 1);
    EXPECT_TRUE(Hand::Sees("MapCamera/Curtain")) << "a curtain opens after the load";
    const std::string hedge = "[Runtime]MapManager/Obstacle";
    EXPECT_TRUE(game.Until([&] { return Hand::Sees(hedge); }, 10)) << "the server reports the hedge";
    bool isWarned = false;
    EXPECT_TRUE(game.Until(
        [&] {
            isWarned |= TextOf("/Hint/Panel/Text").starts_with("The thorns");
            return Distance(HeroPlace(), {56, 61}) < 2;
        },
        40))
        << HeroPlace().x << " " << HeroPlace().y;
    game.TakePicture("There");
    EXPECT_TRUE(isWarned) << "an area trigger before the hedge shows a hint";
    EXPECT_EQ(Scenes::active().name(), "Meadow");
    EXPECT_FALSE(Hand::Sees("MapCamera/Curtain"));

    Render::draws = true;  // Plants load only when they come into view in a drawn frame.
    for (int i = 0; i < 20; ++i) game.Frame();
    Render::draws = false;
    const int plants = int(SceneModel::Instance().SceneData()->SceneChunkList.size());
    const int loaded = SceneObject::Find("SceneRoot/[AssetBundle]MapRoot")->transform().childCount();
    EXPECT_GT(plants, 1000);
    EXPECT_TRUE(loaded > 50 && loaded < plants) << loaded << " have come into view";
    EXPECT_TRUE(Hand::Sees("SceneRoot/[AssetBundle]Audio3DRoot/Wood birds"));
    EXPECT_FALSE(Hand::Sees("SceneRoot/[AssetBundle]Audio3DRoot/Shore birds")) << "too far to be heard";
    const auto* gate = SceneObject::Find("MapInfo/Gates/For our camp")->GetComponent<NavMeshObstacle>();
    EXPECT_FALSE(gate->enabled()) << "the gate is open for the player's camp";
    EXPECT_TRUE(game.Until([&] { return !Hand::Sees(hedge); }, 70)) << "the server removes the hedge after a while";
    ScriptState::current().Run("require('lua.travel').To(2, 50, 55)");
    EXPECT_FALSE(game.Until([] { return TextOf("/Hint/Panel/Text").starts_with("The thorns"); }, 12))
        << "without a hedge there is no hint";
    EXPECT_LT(Distance(HeroPlace(), {50, 55}), 2);

    const uint16_t port = game.valley->port();
    game.valley.reset();
    game.StartServer(port);
    game.valley->SetHome(2, {56, 61});
    EXPECT_TRUE(game.Until([&] { return Hand::Sees(hedge); }, 60))
        << "the hedge grew again while the hero was on the other map";
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, HeroAppearsOnAMapWhoseMusicFails) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    game.endsWithErrors = false;
    ScriptState::current().Run(R"(
        require('lua.places')[2].music = nil
        require('lua.travel').To(2, 56, 58))");
    const auto isThere = [] { return EntityManager::MainPlayer() && Distance(HeroPlace(), {56, 58}) < 2; };
    EXPECT_TRUE(game.Until([&] { return Scenes::active().name() == "Meadow" && isThere(); }, 60));
    EXPECT_THAT(game.errors, testing::Contains(testing::HasSubstr("SoundManager_PlayBgMusic")));
}

TEST(HeroTravels, CameraTurnsByItselfOnlyDuringAutomaticTravel) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    const Transform& eye = SceneObject::Find("MapCamera/Main Camera")->transform();
    const auto swipe = [&, first = eye.forward()](InputEvent::Kind kind, float x) {
        Input::Take({.kind = kind, .position = {x, 420}});
        game.Frame();
        return Angle(first, eye.forward());
    };
    swipe(InputEvent::TouchDown, 640);
    for (float x = 660; x < 860; x += 20) swipe(InputEvent::TouchMove, x);
    EXPECT_GT(swipe(InputEvent::TouchUp, 860), 5) << "a swipe turns the camera";
    const Vec3 before = eye.forward();
    game.Play(sample::Evening::GoTo(1));
    game.Pass(8);
    const Vec3 way = eye.forward(), right = eye.right();
    EXPECT_GT(Angle(before, way), 10) << "the camera turns on the way to the smith";
    const Vec2 from = HeroPlace();
    game.Play(Hand::Press(KeyCode::D, 1.5f));
    const Vec2 stepped = HeroPlace() - from;
    EXPECT_GT(stepped.x * right.x + stepped.y * right.z, 1.5f);
    EXPECT_LT(Angle(way, eye.forward()), 2);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, TrainReturnsToItsStationWhenTheRideBreaksOff) {
    ValleyGame game;
    game.valley->SetHome(2, {93, 74});
    game.Play(sample::Evening::Login());
    const Transform& train = SceneObject::Find("/Railway/Wagon")->transform();
    const Vec3 station = train.position();
    const Quat direction = train.rotation();
    for (int ride = 0; ride < 2; ++ride) {
        game.Play(sample::Evening::GoTo(5));
        ASSERT_TRUE(game.Until([&] { return Distance(train.position(), station) > 20; }));
        game.valley->server().BreakConnections();
        ASSERT_TRUE(game.Until([] { return !EntityManager::MainPlayer(); }));
        ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer(); }));
        EXPECT_LT(Distance(train.position(), station), 0.1f);
        EXPECT_LT(Angle(train.rotation(), direction), 1);
        game.Pass(3);
    }
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, MapShowsWhereAVillagerHasGone) {
    ValleyGame game;
    game.Play(Hand::See("Login/Panel/Enter"));
    // A hero may have the same name as Mara, a villager.
    SceneObject::Find("Login/Panel/Field")->GetComponent<InputField>()->SetText("Mara");
    game.Play(sample::Evening::Login());
    const Creature* mara = nullptr;
    for (auto& [handle, each] : EntityManager::Instance()->entities())
        if (each && each->entityName() == "Mara" && each.get() != EntityManager::MainPlayer()) mara = each.get();
    ASSERT_TRUE(mara);
    const auto place = [&] { return Vec2{mara->GetPosition3D().x, mara->GetPosition3D().z}; };
    game.Play(Hand::Press(KeyCode('m')));
    game.Play(Hand::See("AreaMap/View/List/Place3"));
    const auto* entry = SceneObject::Find("AreaMap/View/List/Place3")->GetComponent<UIAreaMapItem>();
    const Vec2 first = place();
    ASSERT_TRUE(game.Until([&] { return Distance(place(), first) > 5; }, 30));
    EXPECT_LT(Distance(entry->pos, place()), 0.5f);
    // The gate's sign lies on the picture where the gate is in the village, of which the picture shows 120 metres.
    const auto* gate = SceneObject::Find("AreaMap/View/List/Place4")->GetComponent<UIAreaMapItem>();
    const Rect picture = PlaceOnScreen(RectTransform::Of(*SceneObject::Find("AreaMap/Map/Picture")));
    const Vec2 marked = (PlaceOnScreen(*gate->SignRectTrans()).center() - picture.min()) * (120 / picture.width);
    EXPECT_LT(Distance(marked, gate->pos), 0.5f);
    const Vec2 sign = entry->SignRectTrans()->anchoredPosition();
    game.TakePicture("Mara");
    ASSERT_TRUE(game.Until([&] { return Distance(place(), first) < 1; }, 40));
    EXPECT_GT(Distance(entry->SignRectTrans()->anchoredPosition(), sign), 10);
    game.Play(Hand::Touch("AreaMap/View/List/Place3"));
    EXPECT_TRUE(game.Until([&] { return Distance(HeroPlace(), place()) < 2.2f; }, 30));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// At three frames a second a client loses a quarter of the time, and the server corrects the hero's place now and then.
TEST(HeroTravels, HeroArrivesDespiteALowFrameRate) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    game.Pass(2);
    ScriptState::current().Run("require('lua.travel').To(1, 52, 64)");
    for (int frame = 0; frame < 120 && Distance(HeroPlace(), {52, 64}) > 1; ++frame) {
        game.valley->Advance(0.085f);
        game.Frame(0.25f);
        if (frame == 8) EntityManager::MainPlayer()->ResetLocationFromServer(HeroPlace().x, HeroPlace().y - 0.5f);
    }
    EXPECT_LT(Distance(HeroPlace(), {52, 64}), 1.5f);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, StunnedHeroSetsOutAfterwards) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    ScriptState::current().Run("OnRecvPacket(200, 20, 1) require('lua.travel').To(1, 52, 64)");
    EXPECT_TRUE(game.Until([] { return Distance(HeroPlace(), {52, 64}) < 1.5f; }, 30));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, HeroWhoAppearsInAGateIsNotSentThrough) {
    ValleyGame game;
    game.valley->SetHome(meadow, {42.4f, 39});
    game.Play(sample::Evening::Login());
    game.Pass(5);
    ScriptState::current().Run("require('lua.travel').To(2, 46, 45)");
    game.Pass(4);
    ScriptState::current().Run("require('lua.chat').Say('@fall')");
    ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer()->IsDead(); }, 5));
    game.Pass(12);
    EXPECT_EQ(Scenes::active().name(), "Meadow") << "nor is he when he revives in the gate";
    ScriptState::current().Run("require('lua.travel').To(1, 62, 46)");
    EXPECT_TRUE(game.Until([] { return Distance(HeroPlace(), {62, 46}) < 1.5f; }, 60));
    EXPECT_EQ(Scenes::active().name(), "Village");
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, HeroPassesAGateDespiteALostConnection) {
    ValleyGame game;
    game.valley->SetHome(village, {60, 41});
    game.Play(sample::Evening::Login());
    const auto walkInto = [&](const Vec2& gate) {
        ScriptState::current().Run(
            fmt::format("Lua.EntityInterface.Creature_CommandWalkXZ(require('lua.entities').hero.id, {}, 0, {}, 1)",
                        gate.x, gate.y));
    };
    const auto arrives = [&](const char* map) {
        return game.Until([&] { return EntityManager::MainPlayer() && Scenes::active().name() == map; }, 60);
    };
    // The server doesn't receive the hero's request.
    ScriptState::current().Run(R"(
        local Send, passGate = CS.SendNetPacket, 9
        function CS.SendNetPacket(system, message, ...)
            if system ~= 200 or message ~= passGate then return Send(system, message, ...) end
            CS.SendNetPacket = Send
        end
        function HasAsked() return CS.SendNetPacket == Send end)");
    walkInto({59.6f, 37});
    ASSERT_TRUE(game.Until([] { return ScriptState::current().Function("HasAsked").Call<bool>(); }, 10));
    game.valley->server().BreakConnections();
    EXPECT_TRUE(arrives("Meadow"));
    // The server has let him pass, but he hasn't arrived yet.
    game.Pass(2);
    walkInto({42.4f, 39});
    game.Play(Hand::See("MapLoadingScreen"));
    game.valley->server().BreakConnections();
    EXPECT_TRUE(arrives("Village"));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, HeroStandsOnTheGroundAndOnTheMinimapInTheHills) {
    ValleyGame game;
    game.valley->SetHome(village, {2.5f, 74.3f});
    game.Play(sample::Evening::Login());
    const Vec3 feet = EntityManager::MainPlayer()->GetPosition3D();
    RaycastHit ground;
    ASSERT_TRUE(Physics::Raycast({feet + Vec3::up * 20, Vec3::down}, 40, ground, 1 << Layers::Number("NavMeshLayer")));
    EXPECT_NEAR(feet.y, ground.point.y, 0.15f);
    const auto place = [](const char* part) { return PlaceOnScreen(RectTransform::Of(*SceneObject::Find(part))); };
    EXPECT_TRUE(place("minimap/Map").Contains(place("minimap/Map/Ground/Hero").center()));
    game.TakePicture("hills");
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The map's camera disappears one frame before the loading screen covers the picture, so that the player doesn't see
// the map fall apart. This frame must not be black.
TEST(HeroTravels, NoFrameIsBlackBetweenTwoMaps) {
    ValleyGame game;
    game.valley->SetHome(meadow, {42.4f, 42});
    game.Play(sample::Evening::Login());
    ScriptState::current().Run("require('lua.travel').To(1, 62, 46)");
    Render::draws = true;
    const auto blackShare = [] {
        const Image picture = Render::screen().Read();
        int black = 0, all = 0;
        for (int y = 0; y < picture.height; y += 16)
            for (int x = 0; x < picture.width; x += 16, ++all) black += picture.At(x, y) == Color::black;
        return float(black) / float(all);
    };
    float most = 0;
    const auto changes = [&] {
        most = std::max(most, blackShare());
        return Hand::Sees("MapLoadingScreen");
    };
    EXPECT_TRUE(game.Until(changes, 10));
    Render::draws = false;
    EXPECT_LT(most, 0.1f);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, HeroOnAutoPlayFollowsATravelOrder) {
    ValleyGame game;
    game.valley->SetHome(meadow, {50, 51});
    game.Play(sample::Evening::Login());
    game.Play(Hand::Touch("skillbar/Alone"));
    ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer()->IsNetworkStateBattle(); }, 40));
    game.Play(sample::Evening::GoTo(4));
    EXPECT_TRUE(game.Until([] { return Scenes::active().name() == "Village"; }, 60));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, HeroRunningAtAMonsterFollowsATravelOrder) {
    ValleyGame game;
    game.valley->SetHome(meadow, {49, 48.5f});
    game.Play(sample::Evening::Login());
    const auto runs = [] { return EntityManager::MainPlayer()->CurrentAIState() == "seek_and_chase"; };
    for (int strikes = 0; strikes < 20 && !runs(); ++strikes) game.Play(Hand::Press(KeyCode::Alpha1));
    ASSERT_TRUE(runs());
    ScriptState::current().Run("require('lua.travel').To(2, 43, 46)");
    EXPECT_TRUE(game.Until([] { return Distance(HeroPlace(), {43, 46}) < 1.5f; }, 20));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

// The player makes the hero attack a distant monster, and steers him away before he gets there.
void SteerFromMonster(ValleyGame& game, Sequence attack) {
    game.valley->SetHome(meadow, {50, 51});
    game.Play(sample::Evening::Login());
    game.Play(std::move(attack));
    const Creature& hero = *EntityManager::MainPlayer();
    ASSERT_TRUE(game.Until([&] { return hero.CurrentAIState() == "seek_and_chase"; }, 10));
    const Vec2 from = HeroPlace(), monster = hero.CurrentTarget()->GetPosition3D().xz();
    game.Play(Hand::Press(KeyCode::S, 2.5f));
    EXPECT_GT(Distance(HeroPlace(), monster) - Distance(from, monster), 5);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}
TEST(HeroTravels, HeroRunningAtAMonsterIsSteeredAway) {
    ValleyGame game;
    SteerFromMonster(game, Hand::Press(KeyCode::Alpha3));
    game.Pass(3);
    EXPECT_FALSE(EntityManager::MainPlayer()->RunningSkillCommand()) << "he doesn't run back";
}
TEST(HeroTravels, HeroWhoIsSteeredAttacksADistantMonsterAfterwards) {
    ValleyGame game;
    game.valley->SetHome(meadow, {50, 47});
    game.Play(sample::Evening::Login());
    Input::Take({.kind = InputEvent::KeyDown, .id = int64_t(KeyCode::D)});
    game.Pass(0.2);
    game.Play(Hand::Press(KeyCode::Space));
    Input::Take({.kind = InputEvent::KeyUp, .id = int64_t(KeyCode::D)});
    EXPECT_TRUE(game.Until([] { return EntityManager::MainPlayer()->RunningSkillCommand(); }, 4));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}
TEST(HeroTravels, HeroOnAutoPlayIsSteeredAwayForAWhile) {
    ValleyGame game;
    SteerFromMonster(game, Hand::Touch("skillbar/Alone"));
    EXPECT_TRUE(game.Until([] { return EntityManager::MainPlayer()->RunningSkillCommand(); }, 10)) << "he fights on";
}

TEST(HeroTravels, HeroGoesAfterACastToWhereThePlayerTapped) {
    ValleyGame game;
    game.valley->SetHome(meadow, {44, 46});
    game.Play(sample::Evening::Login());
    game.Play(Hand::Press(KeyCode::Alpha4));
    const Vec2 from = HeroPlace();
    ASSERT_TRUE(EntityManager::MainPlayer()->RunningSkillCommand());
    game.Play(Hand::Rest({560, 330}));
    game.Pass(3);
    EXPECT_GT(Distance(HeroPlace(), from), 1);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, HeroForgetsAWalkWhenHeDiesOrAttacks) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    const Vec2 home = HeroPlace();
    for (const char* next : {"require('lua.chat').Say('@fall')", "HoldAttack(true) HoldAttack(false)"}) {
        // The walk can't begin before the whirl ends.
        ScriptState::current().Run(fmt::format("UseSkill(1) require('lua.travel').To(1, 52, 64) {}", next));
        game.Pass(12);
        EXPECT_LT(Distance(HeroPlace(), home), 1) << next;
    }
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, StunnedHeroOnAutoPlayGoesWhereThePlayerTapped) {
    ValleyGame game;
    game.valley->SetHome(meadow, {50, 51});
    game.Play(sample::Evening::Login());
    game.Play(Hand::Touch("skillbar/Alone"));
    ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer()->CurrentAIState() == "seek_and_chase"; }, 10));
    ScriptState::current().Run("OnRecvPacket(200, 20, 3) require('lua.travel').Tap {x = 44, z = 46}");
    EXPECT_TRUE(game.Until([] { return Distance(HeroPlace(), {44, 46}) < 1; }, 10));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, OrdersDuringACutSceneLeadToNothing) {
    ValleyGame game;
    game.valley->SetHome(meadow, {66, 98});
    game.Play(sample::Evening::Login());
    game.Play(Hand::See("GolemWakes/Screen"));
    const Vec2 from = HeroPlace();
    game.Play(Hand::Rest({300, 300}));
    game.Play(Hand::Press(KeyCode::Space));
    game.Play(Hand::Miss("GolemWakes/Screen"));
    EXPECT_FALSE(game.Until([] { return EntityManager::MainPlayer()->IsRunningMainCommand(); }, 2));
    EXPECT_LT(Distance(HeroPlace(), from), 0.1f);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, ElderTellsHisTaleToAHeroWhoStopsButNotToAPasserBy) {
    ValleyGame game;
    game.valley->SetHome(1, {59.3f, 60});
    game.Play(sample::Evening::Login());
    const auto isTold = [] { return SceneObject::Find("Duel(Clone)"); };
    for (int steps = 0; steps < 6; ++steps) game.Play(Hand::Press(KeyCode::W, 0.5f));
    EXPECT_GT(HeroPlace().y, 71) << "he has passed the well";
    EXPECT_FALSE(isTold());
    game.Play(Hand::Press(KeyCode::S, 1));
    game.Play(Hand::Press(KeyCode::Return));
    EXPECT_FALSE(game.Until(isTold, 2)) << "the tale would close the chat, in which he writes";
    game.Play(Hand::Press(KeyCode::Escape));
    EXPECT_TRUE(game.Until(isTold, 5));
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, HeldKeyDoesNotMoveTheHeroDuringTheTale) {
    ValleyGame game;
    game.Play(sample::Evening::Login());
    Input::Take({.kind = InputEvent::KeyDown, .id = int64_t(KeyCode::S)});
    game.Pass(0.5);
    ScriptState::current().Run("require('lua.tale').Tell(function() end)");
    game.Play(Hand::See("Duel(Clone)"));
    game.Pass(0.5);
    const Vec2 from = HeroPlace();
    game.Pass(2);
    EXPECT_LT(Distance(HeroPlace(), from), 0.1f);
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

TEST(HeroTravels, AutoPlayAlsoWaitsForARiderOnANewMap) {
    ValleyGame game;
    game.valley->SetHome(village, {60, 42});
    game.Play(sample::Evening::Login());
    game.Play(Hand::Touch("skillbar/Alone"));
    game.Play(Hand::Press(KeyCode::R));
    ASSERT_TRUE(game.Until([] { return EntityManager::MainPlayer()->IsRiding(); }, 5));
    ScriptState::current().Run("require('lua.travel').Tap {x = 59.6, z = 37}");
    game.Play(Hand::See("MapLoadingScreen"));
    game.Play(Hand::Miss("MapLoadingScreen"));
    game.Pass(5);
    EXPECT_TRUE(EntityManager::MainPlayer()->IsRiding());
    EXPECT_THAT(game.errors, testing::IsEmpty());
}

struct DamagedMaps : testing::Test {
    std::optional<ValleyGame> game;

    void SetUp() override {
        game.emplace();
        game->endsWithErrors = false;
    }
    // Damages a map on the device; the server has only damaged files, too.
    void Damage(const std::string& map) {
        game->files.SetFaults({.spoilFiles = true});
        WriteAtomically(game->folder / "data/Windows/scenemap" / map / "config.ab", "no bundle at all");
    }
};

TEST_F(DamagedMaps, HeroReturnsAndReadsWhyAMapCannotLoad) {
    game->Play(sample::Evening::Login());
    Damage("meadow");
    game->Play(sample::Evening::GoTo(4));
    ASSERT_TRUE(game->Until([&] { return !game->valley->IsHere("Traveller"); }));
    EXPECT_TRUE(game->Until([] { return TextOf("/MapLoadingScreen/Message").starts_with("Can't get there"); }));
    game->TakePicture("WayBack");
    ASSERT_TRUE(game->Until([&] { return game->valley->IsHere("Traveller"); }));
    game->Pass(2);
    game->TakePicture("NoWay");
    EXPECT_EQ(Scenes::active().name(), "Village");
    EXPECT_THAT(TextOf("/Hint/Panel/Text"), testing::HasSubstr("scenemap/meadow/config.ab"));
    EXPECT_LT(Distance(HeroPlace(), {59.6f, 37}), 4);
    game->Pass(5);
    EXPECT_TRUE(game->valley->IsHere("Traveller")) << "the hero doesn't try again by himself";

    // Now the village is damaged, too.
    Damage("village");
    ScriptState::current().Run("require('lua.travel').To(1, 62, 46)");  // The hero starts outside the gate.
    game->Pass(8);
    game->Play(sample::Evening::GoTo(4));
    game->Play(Hand::See("Goodbye/Panel"));
    game->Pass(1);
    game->TakePicture("Lost");
    const auto isLost = [] {
        return TextOf("Goodbye/Panel/Question").find("scenemap/village/config.ab") != std::string::npos;
    };
    EXPECT_TRUE(isLost());
    const uint16_t port = game->valley->port();
    game->valley.reset();
    EXPECT_TRUE(game->Until([] { return TellsOfTrouble("Goodbye/Panel/Question"); }, 20))
        << "there is nothing else to read";
    game->StartServer(port);
    EXPECT_TRUE(game->Until(isLost, 20));
    game->files.SetFaults({});
    game->Play(Hand::Touch("Goodbye/Panel/Stay"));
    EXPECT_TRUE(game->Until([&] { return game->valley->IsHere("Traveller"); }));
    EXPECT_EQ(Scenes::active().name(), "Village");
}

TEST_F(DamagedMaps, DamagedFileInAnIntactArchiveIsDownloadedAgain) {
    game->Play(sample::Evening::Login());
    game->HarmWithin("scenemap/2/scene_data.ab");
    game->Play(sample::Evening::GoTo(4));
    EXPECT_TRUE(game->Until([&] { return Scenes::active().name() == "Meadow" && game->valley->IsHere("Traveller"); }));
}

}  // namespace
}  // namespace client
