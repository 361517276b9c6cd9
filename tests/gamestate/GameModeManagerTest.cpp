#include "client/app/GameModeManager.h"

#include "client/assets/loaders/ActionDataSourceLoader.h"
#include "engine/core/Errors.h"
#include "tests/assets/BundleWorld.h"
#include "tests/script/ScriptWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct GameModeManagerTest : testing::Test {
    ScriptWorld client{{{"main", R"(
        log = ""
        function Main() end
        LuaApplication = {
            onAppStart = function() log = log .. "start " end,
            onAppPause = function() log = log .. "pause " end,
            onQuitApplication = function() error("at the end") end,
        })"}}};
    std::string calls;

    struct Listener : IGameStateListener, IScriptGameState {
        std::string name;
        std::string& calls;
        Listener(std::string name, std::string& calls) : name(std::move(name)), calls(calls) {}
        void StartupApplication() override { calls += name + "+ "; }
        void EnterGameState() override { calls += name + "> "; }
        void LeaveGameState() override { calls += name + "< "; }
        void QuitApplication() override { calls += name + "- "; }
        std::string ScriptEnterGameState(const std::string& input) override { return "in " + input; }
        std::string ScriptLeaveGameState(const std::string& input) override { return "out " + input; }
    };
    struct SecondListener : Listener {
        using Listener::Listener;
    };

    GameModeManager& hub = *GameModeManager::Instance();
    static void Switch(eApplicationState state) { ApplicationStateController::ChangeState(state); }
    ~GameModeManagerTest() { ApplicationStateController::CurrentState = eApplicationState::eNone; }
};

TEST_F(GameModeManagerTest, LateListenersCatchUpAndQuitInReverseOrder) {
    Listener a("a", calls);
    SecondListener b("b", calls);
    hub.RegisterControl(a);
    EXPECT_EQ(calls, "");
    hub.OnApplicationLoading();
    EXPECT_EQ(calls, "a+ ");
    Switch(eApplicationState::eGame);
    EXPECT_TRUE(hub.enabled());
    hub.RegisterControl(b);
    EXPECT_EQ(calls, "a+ a> b+ b> ");
    EXPECT_EQ(hub.CallScriptGameState("Listener", "ScriptLeaveGameState", "x"), "out x");
    EXPECT_EQ(hub.CallScriptGameState("Listener", "other", "x"), std::nullopt);
    EXPECT_EQ(hub.CallScriptGameState("Nobody", "other", "x"), std::nullopt);
    EXPECT_THAT(client.world.TakeComplaints(), ElementsAre("ScriptGameState Nobody not Found"));
    calls = "";
    Switch(eApplicationState::eLogin);
    EXPECT_EQ(calls, "a< b< ");
    Switch(eApplicationState::eGame);
    calls = "";
    Switch(eApplicationState::eQuiting);
    EXPECT_EQ(calls, "a< b< b- a- ");
}

TEST_F(GameModeManagerTest, FailingListenerDoesNotStopTheOthers) {
    struct Broken : IGameStateListener {
        void StartupApplication() override { throw InvalidOperation("start"); }
        void EnterGameState() override { throw InvalidOperation("enter"); }
        void LeaveGameState() override { throw InvalidOperation("leave"); }
        void QuitApplication() override { throw InvalidOperation("quit"); }
    } first, last;
    Listener a("a", calls);
    client.Start();
    hub.RegisterControl(first);
    hub.RegisterControl(a);
    hub.RegisterControl(last);
    hub.OnApplicationLoading();
    Switch(eApplicationState::eGame);
    Switch(eApplicationState::eQuiting);
    EXPECT_EQ(calls, "a+ a> a< a- ");
    EXPECT_FALSE(ScriptState::exists()) << "the scripts must be shut down in order";
    EXPECT_EQ(client.world.TakeComplaints().size(), 9u) << "expected an entry per failure, including the scripts' own";
}

TEST_F(GameModeManagerTest, ListenerAddedWhileOthersEnterTheGameEntersOnce) {
    struct Host : Listener {
        using Listener::Listener;
        IGameStateListener* guest = nullptr;
        void EnterGameState() override {
            Listener::EnterGameState();
            if (guest) GameModeManager::Instance()->RegisterControl(*std::exchange(guest, nullptr));
        }
    } host("a", calls);
    SecondListener guest("b", calls);
    host.guest = &guest;
    hub.RegisterControl(host);
    hub.OnApplicationLoading();
    Switch(eApplicationState::eGame);
    EXPECT_EQ(calls, "a+ a> b+ b> ");
    Switch(eApplicationState::eLogin);
}

struct BusyMode : GameMode {
    IGameStateListener* guest = nullptr;
    void Init() override { GameModeManager::Instance()->RegisterControl(*guest); }
    BOOST_DESCRIBE_CLASS(BusyMode, (GameMode), (), (), ())
};

TEST_F(GameModeManagerTest, ListenerAddedByAGameModeIsStarted) {
    Register<BusyMode>("BusyMode");
    Listener guest("a", calls);
    hub.sceneObject().AddComponent<BusyMode>().guest = &guest;
    hub.OnApplicationLoading();
    EXPECT_EQ(calls, "a+ ");
}

struct Chat : Component, IGameStateListener, IScriptGameState {
    std::string ScriptEnterGameState(const std::string&) override { return name(); }
    std::string ScriptLeaveGameState(const std::string&) override { return name(); }
    BOOST_DESCRIBE_CLASS(Chat, (Component), (), (), ())
};

TEST_F(GameModeManagerTest, DestroyedScriptGameStateCanBeReplaced) {
    Register<Chat>("Chat");
    SceneObject& chat = SceneObject::Create("chat");
    hub.RegisterControl(chat.AddComponent<Chat>());
    EXPECT_EQ(hub.CallScriptGameState("Chat", "ScriptEnterGameState", ""), "chat");
    DestroyImmediate(chat);
    client.world.Frame(0.1f);
    EXPECT_EQ(hub.CallScriptGameState("Chat", "ScriptEnterGameState", ""), std::nullopt);
    EXPECT_THAT(client.world.TakeComplaints(), ElementsAre("ScriptGameState Chat not Found"));
    hub.RegisterControl(SceneObject::Create("chat again").AddComponent<Chat>());
    EXPECT_EQ(hub.CallScriptGameState("Chat", "ScriptEnterGameState", ""), "chat again");
}

TEST_F(GameModeManagerTest, ListenerCanLeaveTheGameWhileEnteringIt) {
    struct Guard : Listener {
        using Listener::Listener;
        void EnterGameState() override {
            Listener::EnterGameState();
            Switch(eApplicationState::eLogin);
        }
    } guard("a", calls);
    SecondListener b("b", calls);
    hub.RegisterControl(guard);
    hub.RegisterControl(b);
    Switch(eApplicationState::eGame);
    EXPECT_EQ(calls, "a> a< b< ");
    EXPECT_FALSE(hub.enabled());
}

TEST_F(GameModeManagerTest, ChangingTheGameModeSendsLeaveAndEnterEvents) {
    std::string events;
    for (GlobalEventType type : {GlobalEventType::GSTATE_ENTER_MODE, GlobalEventType::GSTATE_LEAVE_MODE})
        MsgDispatcher::AddEventListener(type, [&events, type](const MsgDispatcher::Parms& parms) {
            events += fmt::format("{}:{} ", int(type), parms.empty() ? "" : parms[0].ToText());
        });
    hub.ChangeMode("arpg");
    hub.ChangeMode("arpg");
    ASSERT_TRUE(hub.CurrentMode());
    EXPECT_TRUE(hub.CurrentMode()->enabled());
    EXPECT_EQ(events, "47:[Runtime]GameModeManager 46: ");
    events = "";
    hub.ChangeMode("home");
    EXPECT_FALSE(hub.CurrentMode());
    EXPECT_EQ(events, "47: ");
}

TEST_F(GameModeManagerTest, MapListenersCanBeRemovedDuringACall) {
    struct MapListener : ISceneMapListener {
        GameModeManagerTest& test;
        std::string name;
        MapListener* leaves = nullptr;
        MapListener(GameModeManagerTest& test, std::string name) : test(test), name(std::move(name)) {
            test.hub.AddSceneMapListener(*this);
        }
        void EnterSceneMap(bool param) override {
            test.calls += name;
            if (leaves) test.hub.RemoveSceneMapListener(*leaves);
        }
    };
    MapListener a(*this, "a"), b(*this, "b"), c(*this, "c"), d(*this, "d");
    a.leaves = &a;
    b.leaves = &c;
    hub.EnterSceneMap(true);
    EXPECT_EQ(calls, "abd");
    hub.EnterSceneMap(true);
    EXPECT_EQ(calls, "abdbd");
    for (MapListener* each : {&b, &d}) hub.RemoveSceneMapListener(*each);
}

TEST(GameModeTree, ManagerSetsUpTheBehaviourTreeOnItsObject) {
    BundleWorld world;
    AddBehaviourKinds();
    InstallClient();
    world.Add("behavior.ab", {{"hunt", "behaviour", R"({"root": {"TaskWait": {"seconds": 9}}})"}});
    world.StartBundles();
    SequenceHandle load = RunSequence(ExternalBehaviorTreeManager::Load());
    ASSERT_TRUE(world.RunUntil([&] { return load.isDone(); }));
    common_behavior_config row;
    row.id = 104;
    row.behavior = "hunt";
    row.num = std::vector<int>{7};
    BehaviorActionConfig::Instance().commonBehaviorConfig->Add(row);

    SceneObject& object = SceneObject::Create("hub");
    BehaviorTreeProxy& tree = object.AddComponent<BehaviorTreeProxy>();
    tree.startWhenEnabled = false;
    GameModeManager& hub = object.AddComponent<GameModeManager>();
    EXPECT_EQ(hub.SetupBehavior(104), &tree);
    EXPECT_EQ(tree.externalBehaviour()->name(), "hunt");
    EXPECT_EQ(tree.GetVariable("N1"), Variant(7));
    hub.EnableBehavior();
    EXPECT_EQ(tree.executionStatus(), TaskStatus::Running);
    ExternalBehaviorTreeManager::Clear();
    ApplicationStateController::m_Events.clear();
}

TEST_F(GameModeManagerTest, ScriptsAreNotifiedOfStartPauseAndQuit) {
    client.Start();
    client.world.Pause(true);
    client.world.Pause(false);
    EXPECT_EQ(client.Eval("log"), "start pause ");
    Switch(eApplicationState::eQuiting);
    EXPECT_THAT(client.world.TakeComplaints(), ElementsAre(HasSubstr("at the end")));
    EXPECT_FALSE(ScriptState::exists());
    EXPECT_TRUE(GameFrame::isLuaQuitted);
}

}  // namespace
}  // namespace client
