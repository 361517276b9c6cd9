#include "client/entity/player/StorySystem.h"
#include "client/frame/contracts/PlayerNotices.h"
#include "client/gamestate/input/PCKeyBoard.h"
#include "client/gamestate/input/PCWASD.h"
#include "client/scene/SceneModel.h"
#include "client/scene/live/MapManager.h"
#include "client/tables/Language.h"
#include "engine/core/Time.h"
#include "engine/input/InputTrack.h"
#include "engine/ui/controls/OnScreenStick.h"
#include "tests/gamestate/SteeredWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct WithBody : PlayerAvatar {
    bool IsBodyLoaded() const override { return true; }
    BOOST_DESCRIBE_CLASS(WithBody, (PlayerAvatar), (), (), ())
};

// A player whose disguise has ended, but whose own body never loads.
struct Disguised : PlayerAvatar {
    mutable int asked = 0;
    bool IsBodyLoaded() const override { return ++asked == 1; }
    BOOST_DESCRIBE_CLASS(Disguised, (PlayerAvatar), (), (), ())
};

struct Runner : PlayerAvatar {
    int animation = ActorAnimationID::walk;
    int CurrentAnimationID() const override { return animation; }
    void RunAnimator(int id, bool, float) override { animation = id; }
    BOOST_DESCRIBE_CLASS(Runner, (PlayerAvatar), (), (), ())
};

struct PlayerInputTest : testing::Test {
    SteeredWorld steered;
    ManagedWorld& world = steered.world;
    PlayerAvatar& hero = steered.hero;

    Creature& Stand(int kind, const Vec3& place, int camp) {
        Creature& made = world.Spawn(kind, place);
        made.sceneObject().SetLayer(SceneDefault::LAYER_ACTOR);
        made.sceneObject().AddComponent<BoxCollider>([](BoxCollider& box) { box.size = {1, 2, 1}; });
        made.SetCampValue(camp);
        return made;
    }
    // Adds a teleport next to the wall. It leads to another place on the same map, or to the map `toScene`.
    static void BuildGate(int toScene = 1) {
        TableOf<teleportconfig>().CreateData(0);
        teleportconfig gate;
        gate.id = 5;
        gate.fromSceneid = 1;
        gate.toSceneid = toScene;
        gate.posx = 40;
        gate.posy = 32;
        gate.toPosx = 10;
        gate.toPosy = 12;
        gate.posType = 2;
        gate.clientRange = 3;
        gate.cameraYaw = -1;
        TableOf<teleportconfig>().Add(gate);
        MapManager::Instance().InitTeleports(1);
    }
    void HearEvents() {
        hero.SetLuaTable(
            world.Script("return {OnEntityEvent = function(self, id) heard = (heard or '') .. id .. ' ' end}"));
    }
    std::string Heard() {
        std::string all = world.scripts.Table("_G").Get<std::string>("heard");
        world.scripts.Run("heard = ''");
        return all;
    }
};

}  // namespace

TEST_F(PlayerInputTest, TapMakesThePlayerWalkAroundTheWall) {
    hero.transform().SetPosition({32, 0, 38});
    steered.Tap({32, 0, 43});
    float widest = 0;
    for (int i = 0; i < 200 && hero.Distance2D(Vec3{32, 0, 43}) > 0.1f; ++i) {
        world.Frame(0.05f);
        widest = std::max(widest, std::abs(hero.GetPosition3D().x - 32));
    }
    EXPECT_LT(hero.Distance2D(Vec3{32, 0, 43}), 0.15f);
    EXPECT_GT(widest, 3.9f) << "must walk around the corner, not through the wall";
}

TEST_F(PlayerInputTest, FingerInterruptedByAPhoneCallDoesNotMoveThePlayer) {
    const PlatformKind before = std::exchange(Platform::kind, PlatformKind::Android);
    hero.transform().SetPosition({32, 0, 38});
    steered.hands.Touch(0, steered.Pixel({32, 0, 43}));
    world.Frame(0.05f);
    World::current().Pause(true);
    World::current().Pause(false);
    world.Frames(10, 0.05f);
    EXPECT_FALSE(hero.IsMoving());
    Platform::kind = before;
}

TEST_F(PlayerInputTest, DirectionArrowIsHiddenWhenTheFingerIsLifted) {
    auto& templates = SceneObject::Create("templates").AddComponent<EntityStaticPrefabs>();
    templates.DirectionalPrefabs = {&SceneObject::Create("arrow").AddComponent<RefHolderParticle>().sceneObject()};
    hero.InitializeShadowType(0);
    const SceneObject& arrow = hero.sceneObject().GetComponentInChildren<RefHolderParticle>(true)->sceneObject();
    const auto lead = [&] {
        hero.transform().SetPosition({32, 0, 32});
        steered.hands.Touch(0, steered.Pixel({36, 0, 32}));
        world.Frames(10, 0.05f);
        EXPECT_TRUE(arrow.activeSelf());
    };
    lead();
    steered.hands.Lift(0);
    world.Frame(0.05f);
    EXPECT_FALSE(arrow.activeSelf());
    lead();
    Claim<bool> story;
    steered.input->Silence(story);
    EXPECT_FALSE(arrow.activeSelf()) << "must be hidden when input is disabled, since the lifted finger isn't reported";
    steered.hands.Lift(0);
}

TEST_F(PlayerInputTest, HeldTouchOnDesktopsMovesThePlayerTowardsIt) {
    steered.hands.Touch(0, steered.Pixel({36, 0, 32}));
    const Vec3 way = steered.Goes();
    EXPECT_GT(way.x, 2.5f);
    EXPECT_NEAR(way.z, 0, 0.3f);
    steered.hands.Move(0, steered.Pixel(hero.GetPosition3D() + Vec3{0, 0, -5}));
    EXPECT_LT(steered.Goes().z, -2) << "the player must follow the moved touch";
    steered.hands.Lift(0);
}

TEST_F(PlayerInputTest, PlayerStopsWhenTheTouchThatSteersHimIsInterrupted) {
    Claim<bool> story;
    const std::function<void()> interruptions[] = {[] {
                                                       World::current().Pause(true);
                                                       World::current().Pause(false);
                                                   },
                                                   [&] { steered.input->Silence(story); }};
    for (const auto& interrupt : interruptions) {
        hero.transform().SetPosition({32, 0, 32});
        steered.hands.Touch(0, steered.Pixel({41, 0, 32}));
        EXPECT_GT(steered.Goes().x, 2.5f);
        interrupt();
        world.Frames(5, 0.05f);
        EXPECT_EQ(steered.Goes(), Vec3());
        steered.hands.Lift(0);
        world.Frame(0.05f);
    }
}

TEST_F(PlayerInputTest, OnPhonesOnlyAStillTouchMakesThePlayerWalk) {
    Platform::kind = PlatformKind::Android;
    steered.hands.Touch(0, steered.Pixel({36, 0, 32}));
    EXPECT_EQ(steered.Goes(), Vec3());
    steered.hands.Move(0, steered.Pixel({38, 0, 32}));
    world.Frame(0.02f);
    steered.hands.Lift(0);
    EXPECT_EQ(steered.Goes(), Vec3()) << "a swipe must only turn the camera";
    hero.StopMove(true, true);
    const Vec2 there = steered.Pixel({36, 0, 32});
    steered.hands.Touch(0, there);
    world.Frame(0.02f);
    steered.hands.Move(0, there + Vec2{6, 4});  // Small movements of the finger must be tolerated.
    world.Frame(0.02f);
    steered.hands.Lift(0);
    EXPECT_GT(steered.Goes().x, 3);
    steered.hands.Touch(0, steered.Pixel(hero.GetPosition3D() + Vec3{0.3f, 0, 0}));
    world.Frame(0.02f);
    EXPECT_FALSE(hero.IsMoving()) << "a touch on the player must stop the walk";
    steered.hands.Lift(0);
}

// The same touches, played as on a phone and as on a desktop computer: a tap to the right of the player, then a long
// touch above the player that moves a little.
TEST_F(PlayerInputTest, RecordedTouchesFollowTheRulesOfTheDevice) {
    const Vec3 start = hero.GetPosition3D(), right{36, 0, 32};
    const Vec2 tap = steered.Pixel(right), above = steered.Pixel({36, 0, 37});
    const std::string recorded = fmt::format(
        "0.10 touch 0 down {0} {1}\n0.15 touch 0 up {0} {1}\n"
        "2.00 touch 0 down {2} {3}\n2.50 touch 0 move {4} {3}\n3.00 touch 0 up {4} {3}\n",
        tap.x, tap.y, above.x, above.y, above.x + 40);
    for (PlatformKind device : {PlatformKind::Android, PlatformKind::WindowsPlayer}) {
        Platform::kind = device;
        hero.StopAllCommands();
        hero.transform().SetPosition(start);
        Input::Play(InputTrack::Parse(recorded));
        world.Frames(40, 0.05f);
        EXPECT_LT(hero.Distance2D(right), 0.1f);
        world.Frames(40, 0.05f);
        EXPECT_EQ(hero.GetPosition3D().z > 34, device == PlatformKind::WindowsPlayer);
    }
}

// Walks around the wall, selects a wolf, tries to walk while stunned, and leaves through the teleport.
TEST_F(PlayerInputTest, RecordedWalkPlaysTheSameOnPhoneAndDesktop) {
    Creature& wolf = Stand(TYPE_MONSTER, {36, 0, 45}, EntityDefines::EnemyNPCValue);
    auto& templates = SceneObject::Create("templates").AddComponent<EntityStaticPrefabs>();
    templates.SelectPrefabs = {&SceneObject::Create("ring").AddComponent<EntitySelector>().sceneObject()};
    templates.GotoPrefabs = {&SceneObject::Create("marker").AddComponent<RefHolderParticle>().sceneObject()};
    BuildGate();
    std::vector<std::string> told;
    PlayerNotices::SendPlayerNotify = [&](const std::string& text) { told.push_back(text); };
    Language::Init();
    Language::langData()["cant_walk"] = "You can't walk now";

    const Vec3 behindTheWall{32, 0, 43}, aside{28, 0, 44}, gate{40, 0, 32};
    std::string recorded;
    for (auto [time, place] : {std::pair(0.1, behindTheWall), {5.0, wolf.GetPosition3D()}, {6.0, aside}, {7.0, gate}}) {
        const Vec2 at = steered.Pixel(place);
        recorded += fmt::format("{0} touch 0 down {2} {3}\n{1} touch 0 up {2} {3}\n", time, time + 0.05, at.x, at.y);
    }
    for (PlatformKind device : {PlatformKind::Android, PlatformKind::WindowsPlayer}) {
        Platform::kind = device;
        Time::SetRealTime(device == PlatformKind::Android ? 100 : 200);
        told.clear();
        hero.transform().SetPosition({32, 0, 38});
        Input::Play(InputTrack::Parse(recorded));
        world.Frames(10, 0.05f);
        const auto* marker = EntityManager::Root()->sceneObject().GetComponentInChildren<RefHolderParticle>();
        ASSERT_TRUE(marker);
        EXPECT_LT(Distance(marker->transform().position(), behindTheWall), 0.5f) << "the marker must show the goal";
        world.Frames(80, 0.05f);
        EXPECT_LT(hero.Distance2D(behindTheWall), 0.15f);
        world.Frames(20, 0.05f);
        EXPECT_TRUE(PlayerAvatarControl::IsSelected(wolf)) << "the wolf must be selected with a ring";
        hero.SetAbnormalCondition(eAbnormalConditions::eBuffDizzy, true);
        world.Frames(20, 0.05f);
        EXPECT_LT(hero.Distance2D(behindTheWall), 0.15f);
        EXPECT_THAT(told, ElementsAre("You can't walk now"));
        hero.SetAbnormalCondition(eAbnormalConditions::eBuffDizzy, false);
        world.Frames(120, 0.05f);
        EXPECT_EQ(hero.GetPosition2D(), Vec2(10, 12)) << "must have been teleported";
    }
    PlayerNotices::SendPlayerNotify = [](const std::string&) {};
    Time::SetRealTime(std::nullopt);
}

TEST_F(PlayerInputTest, JoystickMovesThePlayerAlongTheWallUntilItsRelease) {
    HearEvents();
    SceneObject& object = SceneObject::Create("Joystick");
    auto& stick = object.AddComponent<OnScreenStick>();
    PlayerInput::FindAndBindJoyStick("Joystick");
    stick.onMoveStart.Fire();
    hero.transform().SetPosition({32, 0, 37});
    const Vec3 slanting = steered.Goes([&] { stick.onMove.Fire({0.7f, 0.7f}); });
    EXPECT_GT(slanting.x, 1.5f);
    EXPECT_LT(hero.GetPosition3D().z, 40);
    EXPECT_TRUE(PlayerAvatarControl::IsJoyMove());
    EXPECT_LT(steered.Goes([&] { stick.onMove.Fire({0, 0}); }).length(), 0.4f)
        << "a centred joystick must not move the player";
    EXPECT_LT(steered.Goes([&] { stick.onMove.Fire({0, -1}); }).z, -3);
    Heard();
    stick.onMoveEnd.Fire();
    world.Frame(0.05f);
    EXPECT_FALSE(hero.IsMoving());
    EXPECT_EQ(Heard(), "");
    stick.onMoveStart.Fire();
    stick.onMoveEnd.Fire();
    EXPECT_EQ(Heard(), fmt::format("{0} {0} ", int(eEntityEvent::eJoystickMove)));

    PlayerInput::UnBindJoyStick();
    stick.onMove.Fire({0, 1});
    EXPECT_FALSE(PlayerAvatarControl::IsJoyMove());
    PlayerInput::BindJoyStick(&object.transform());
    stick.onMove.Fire({0, 1});
    EXPECT_TRUE(PlayerAvatarControl::IsJoyMove());
    steered.input->OnApplicationFocus(false);
    EXPECT_FALSE(PlayerAvatarControl::IsJoyMove());
}

// The user interface is rebuilt: the old joystick has been destroyed or is still fading out.
TEST_F(PlayerInputTest, RecreatedJoystickMovesThePlayer) {
    const auto make = []() -> OnScreenStick& {
        SceneObject& object = SceneObject::Create("Joystick");
        auto& place = object.AddComponent<RectTransform>();
        return object.AddComponent<OnScreenStick>([&](OnScreenStick& made) {
            made.base = &place;
            made.dynamic = false;
        });
    };
    PointerEventData thumb;
    thumb.position = {0, 200};
    Ref<OnScreenStick> stick = &make();
    PlayerInput::BindJoyStick(&stick->transform());
    for (bool hasGone : {true, false}) {
        hero.transform().SetPosition({32, 0, 20});
        if (hasGone) DestroyImmediate(stick->sceneObject());
        stick = &make();
        PlayerInput::BindJoyStick(&stick->transform());
        stick->OnPointerDown(thumb);
        EXPECT_GT(steered.Goes().z, 3) << hasGone;
    }
    PlayerInput::UnBindJoyStick();
    EXPECT_LT(steered.Goes().length(), 0.1f)
        << "must stop when the joystick is unbound, since its release isn't reported";
    steered.Tap({36, 0, 26});
    EXPECT_TRUE(steered.Arrives({36, 0, 26}));
}

static void AddChosenKeys(SceneObject& object) {
    auto command = std::make_shared<PCKeyBoardPCZuJian_CMD_Move>();
    command->Register();
    object.AddComponent<PCKeyBoard_PCZuJian>([&](PCKeyBoard_PCZuJian& made) {
        made.defaultConfigJson =
            new TextAsset(ToBytes(R"([{"key": "goforward", "keycode": 119, "keyDownFuncType": 2, "keyDownFunc":
            "PlayerMoveDown", "keyUpFuncType": 2, "keyUpFunc": "PlayerMoveUp", "keyPressFuncType": 2, "keyPressFunc":
            "PlayerMovePress"}])"));
        made.Cmds = {command};
    });
    PCKeyBoard::RefreshKeyCodeMap();
}

TEST_F(PlayerInputTest, KeysMoveThePlayerExceptWhileTyping) {
    const std::pair<const char*, void (*)(SceneObject&)> kinds[] = {
        {"the usual keys", [](SceneObject& object) { object.AddComponent<PCWASD>(); }}, {"chosen keys", AddChosenKeys}};
    for (const auto& [what, add] : kinds) {
        SCOPED_TRACE(what);
        hero.transform().SetPosition({32, 0, 20});
        SceneObject& keys = SceneObject::Create("keys");
        add(keys);
        steered.hands.Key('w', true);
        EXPECT_GT(steered.Goes().z, 3);
        Input::StartTyping();  // The key is still pressed.
        world.Frame(0.05f);
        EXPECT_LT(steered.Goes().length(), 0.01f);
        steered.hands.Key('w', false);
        world.Frame(0.05f);
        Input::StopTyping();
        world.Frame(0.05f);
        EXPECT_LT(steered.Goes().length(), 0.01f) << "the press must have ended when typing began";
        steered.hands.Key('w', true);
        EXPECT_GT(steered.Goes().z, 3);
        steered.hands.Key('w', false);
        world.Frame(0.05f);
        EXPECT_LT(steered.Goes().length(), 0.01f);
        steered.hands.Key('w', true);
        EXPECT_GT(steered.Goes().z, 3);
        DestroyImmediate(keys);
        world.Frame(0.05f);
        EXPECT_LT(steered.Goes().length(), 0.01f) << "must stop when the component is destroyed";
        steered.hands.Key('w', false);
        world.Frame(0.05f);
    }
}

TEST_F(PlayerInputTest, KeyboardDefinedInTheContentMovesThePlayerToo) {
    AddChosenKeys(SceneObject::Create("the program's keys"));
    SceneObject& own = SceneObject::Create("the content's keys");
    own.AddComponent<PCKeyBoard_PCZuJian>([](PCKeyBoard_PCZuJian& made) {
        made.defaultConfigJson =
            new TextAsset(ToBytes(R"([{"key": "goright", "keycode": 120, "keyDownFuncType": 2, "keyDownFunc":
            "PlayerMoveDown", "keyUpFuncType": 2, "keyUpFunc": "PlayerMoveUp", "keyPressFuncType": 2, "keyPressFunc":
            "PlayerMovePress"}])"));
    });
    for (bool isThere : {true, false}) {
        steered.hands.Key(isThere ? 'x' : 'w', true);
        const Vec3 velocity = steered.Goes();
        EXPECT_GT(isThere ? velocity.x : velocity.z, 3);
        steered.hands.Key(isThere ? 'x' : 'w', false);
        world.Frame(0.05f);
        EXPECT_LT(steered.Goes().length(), 0.01f);
        if (isThere) DestroyImmediate(own);
        world.Frame(0.05f);
    }
}

TEST_F(PlayerInputTest, TapSelectsOrApproachesTheCreatureThere) {
    HearEvents();
    Creature& wolf = Stand(TYPE_MONSTER, {36, 0, 32}, EntityDefines::EnemyNPCValue);
    Creature& smith = Stand(TYPE_NPC, {28, 0, 32}, EntityDefines::NeutralCampValue);
    EntityStaticPrefabs& templates = SceneObject::Create("templates").AddComponent<EntityStaticPrefabs>();
    templates.SelectPrefabs = {&SceneObject::Create("ring").AddComponent<EntitySelector>().sceneObject()};
    steered.Tap({36, 0, 32});
    EXPECT_EQ(hero.CurrentTarget(), &wolf);
    EXPECT_TRUE(PlayerAvatarControl::IsSelected(wolf));
    EXPECT_TRUE(wolf.isSelected());
    EXPECT_FALSE(hero.IsMoving());

    // This creature is no enemy: the player walks there and no longer has the wolf as target.
    steered.Tap({28, 0, 32});
    EXPECT_EQ(hero.CurrentTarget(), nullptr);
    EXPECT_FALSE(PlayerAvatarControl::IsSelected(wolf));
    EXPECT_TRUE(steered.Arrives({29, 0, 32}));
    PlayerInput::AddTouchFilter(0, TYPE_NPC);
    steered.Tap({28, 0, 32});
    EXPECT_EQ(hero.CurrentTarget(), &smith);
    EXPECT_FALSE(PlayerAvatarControl::IsSelected(smith)) << "there is no template for its ring";
    PlayerInput::CreateTouchFilters(1);
    PlayerAvatarControl::OnEntityDead(smith);
    EXPECT_EQ(hero.CurrentTarget(), nullptr);
}

TEST_F(PlayerInputTest, ScriptsCanHandleOrRejectTouches) {
    Stand(TYPE_MONSTER, {36, 0, 32}, EntityDefines::EnemyNPCValue);
    world.scripts.Run(R"(
        answer, log = 0, {}
        local function Judge(...) log[#log + 1] = select('#', ...) return answer end
        input = {onTouchDownDelegate = Judge, onTouchUpDelegate = Judge,
                 onSelectTarget = function(handle) chosen = handle or "nobody" end,
                 onEntityDead = function(handle) dead = handle end,
                 onOtherPlayerAttack = function(handle) attacker = handle end,
                 onAreaEvent = function(type, event, index) area = type + event + index end})");
    PlayerInput::SetTable("input");
    auto counts = [&] { return world.scripts.Table("log").Get<int>(1); };
    world.scripts.Run("answer = -1");
    steered.Tap({36, 0, 32});
    EXPECT_EQ(counts(), 7);
    EXPECT_EQ(hero.CurrentTarget(), nullptr);
    world.scripts.Run("answer, log = 1, {}");
    steered.Tap({32, 0, 35});
    EXPECT_EQ(counts(), 2);
    EXPECT_EQ(steered.Goes(), Vec3()) << "the script allows only a selection";
    steered.Tap({36, 0, 32});
    ASSERT_TRUE(hero.CurrentTarget());
    EXPECT_EQ(world.scripts.Table("_G").Get<std::string>("chosen"), std::to_string(hero.currentTargetHandle()));
    PlayerAvatarControl::OnSelectTarget(nullptr);
    EXPECT_EQ(world.scripts.Table("_G").Get<std::string>("chosen"), "nobody");
    PlayerInput::OnAreaEvent(1, 2, 3);
    EXPECT_EQ(world.scripts.Table("_G").Get<int>("area"), 6);
    steered.input->StartupApplication();
    MsgDispatcher::SendMessage(GlobalEventType::GAMELOGIC_ENTITY_DEAD_BROACAST, {int64_t(77)});
    EXPECT_EQ(world.scripts.Table("_G").Get<int64_t>("dead"), 77);
    MsgDispatcher::SendMessage(GlobalEventType::MAIN_PLAYER_ATTACKED, {int(TYPE_PET), std::string("78")});
    EXPECT_EQ(world.scripts.Table("_G").Get<std::string>("attacker"), "78");

    world.scripts.Run("function input.onTouchUpDelegate() error('stumbled') end");
    PlayerInput::SetTable("input");
    world.scripts.Run("answer = 0");
    steered.Tap({32, 0, 35});
    EXPECT_GT(steered.Goes().z, 2) << "an error in the script must not stop the player";
    EXPECT_FALSE(world.TakeComplaints().empty());
}

TEST_F(PlayerInputTest, WarningThatThePlayerCannotWalkIsNotRepeatedTooOften) {
    std::vector<std::string> told;
    PlayerNotices::SendPlayerNotify = [&](const std::string& text) { told.push_back(text); };
    Language::Init();
    Language::langData()["cant_walk"] = "You can't walk now";
    hero.SetAbnormalCondition(eAbnormalConditions::eBuffDizzy, true);
    for (int i = 0; i < 30; ++i) {
        EXPECT_FALSE(PlayerAvatarControl::CallWalkCommand({36, 0, 32}, true, true));
        world.Frame(0.2f);
    }
    EXPECT_EQ(told.size(), 2u);
    PlayerNotices::SendPlayerNotify = [](const std::string&) {};
}

TEST_F(PlayerInputTest, ScriptsSeeTheStartAndEndOfASwipe) {
    const Vec2 start = steered.Pixel({30, 0, 34});
    steered.hands.Touch(0, start);
    world.Frame(0.02f);
    std::vector<int> seen;
    for (float x : {40.0f, 80.0f, 80.0f}) {
        steered.hands.Move(0, start + Vec2{x, 0});
        world.Frame(0.02f);
        seen.push_back(PlayerInput::GetSwipeEventInThisFrame());
    }
    steered.hands.Lift(0);
    world.Frame(0.02f);
    seen.push_back(PlayerInput::GetSwipeEventInThisFrame());
    EXPECT_THAT(seen, ElementsAre(1, 2, 0, 3));
}

TEST_F(PlayerInputTest, PlayerStaysInPlaceUntilTheNextMapLoads) {
    Time::SetRealTime(500);
    TableOf<sceneconfig>().CreateData(0);
    BuildGate(2);
    Register<Runner>("Runner");
    auto& runner = world.Create<Runner>(TYPE_MAIN_PLAYER);
    PlayerAvatarControl::SetPlayerAvatar(&runner);
    runner.SetLocationXZ(40, 32);
    EXPECT_TRUE(PlayerAvatarControl::CheckIfArrivedTeleport());
    EXPECT_EQ(runner.GetPosition2D(), Vec2(40, 32));
    EXPECT_EQ(runner.animation, ActorAnimationID::stand)
        << "must stand still, because the server may refuse the teleport";

    Register<WithBody>("WithBody");
    auto& rider = world.Create<WithBody>(TYPE_MAIN_PLAYER);
    PlayerAvatarControl::SetPlayerAvatar(&rider);
    rider.SetLocationXZ(40, 32);
    PlayerAvatarControl::isTrainStation = [](int) { return true; };
    PlayerAvatarControl::DepartFromTeleport(5, 10, 12, 90, -1, 300);
    EXPECT_TRUE(rider.IsTeleporting());
    rider.StopAllCommands();
    EXPECT_EQ(rider.GetPosition2D(), Vec2(40, 32)) << "the interrupted ride must not move the player";
    PlayerAvatarControl::isTrainStation = [](int) { return false; };
    Time::SetRealTime(std::nullopt);
}

TEST_F(PlayerInputTest, PlayerTeleportsThroughGates) {
    Time::SetRealTime(1000);
    BuildGate();
    std::vector<std::string> told;
    PlayerNotices::SendPlayerWarning = [&](const std::string& text) { told.push_back(text); };

    PlayerAvatarControl::SetTeleportDisabled(std::vector{5}, {true}, {"The gate is shut"});
    steered.Tap({40, 0, 32});
    EXPECT_TRUE(steered.Arrives({40, 0, 32}));
    world.Frame(0.05f);
    EXPECT_THAT(told, ElementsAre("The gate is shut"));
    EXPECT_THROW(PlayerAvatarControl::SetTeleportDisabled(std::vector{5, 6}, {false}, {""}), BadArgument);
    PlayerAvatarControl::SetTeleportDisabled(std::nullopt, {}, {});
    PlayerAvatarControl::EnableCheckTeleport(false);
    EXPECT_FALSE(PlayerAvatarControl::CheckIfArrivedTeleport());
    PlayerAvatarControl::EnableCheckTeleport(true);

    EXPECT_TRUE(PlayerAvatarControl::CheckIfArrivedTeleport());
    EXPECT_EQ(hero.GetPosition2D(), Vec2(10, 12));
    hero.SetLocationXZ(40, 32);
    Time::SetRealTime(1000.9);
    EXPECT_FALSE(PlayerAvatarControl::CheckIfArrivedTeleport()) << "must not be teleported back at once";
    Time::SetRealTime(1001);
    PlayerAvatarControl::isTrainStation = [](int) { return true; };
    PlayerAvatarControl::DepartFromTeleport(5, 10, 12, 90, -1, 300);
    EXPECT_EQ(StorySystem::Instance().toZ, 12) << "the server must place a player without a body";
    EXPECT_FALSE(hero.IsTeleporting());
    EXPECT_FALSE(PlayerAvatarControl::CheckIfArrivedTeleport()) << "the teleport must be requested only once";
    Register<WithBody>("WithBody");
    auto& seen = world.Create<WithBody>(TYPE_MAIN_PLAYER);
    PlayerAvatarControl::SetPlayerAvatar(&seen);
    PlayerAvatarControl::DepartFromTeleport(5, 10, 12, 90, -1, 300);
    EXPECT_EQ(seen.teleportCommandAHeadID, 5);
    EXPECT_TRUE(seen.IsTeleporting()) << "must play the jump";

    // A player whose body never loads must not block later teleports.
    Register<Disguised>("Disguised");
    auto& waiting = world.Create<Disguised>(TYPE_MAIN_PLAYER);
    PlayerAvatarControl::SetPlayerAvatar(&waiting);
    Time::SetRealTime(1002);
    PlayerAvatarControl::DepartFromTeleport(5, 10, 12, 90, -1, 300);
    PlayerAvatarControl::isTrainStation = [](int) { return false; };
    world.Frame(0.05f);
    EXPECT_FALSE(waiting.IsTeleporting());
    waiting.SetLocationXZ(40, 32);
    Time::SetRealTime(1003);
    EXPECT_TRUE(PlayerAvatarControl::CheckIfArrivedTeleport());
    EXPECT_EQ(waiting.GetPosition2D(), Vec2(10, 12));
    PlayerNotices::SendPlayerWarning = [](const std::string&) {};
    Time::SetRealTime(std::nullopt);
    world.TakeComplaints();  // Discards the warning that the behaviour of the jump doesn't exist.
}

}  // namespace client
