// Services by which scripts control the game, within a whole client.
#include "client/entity/world/EntityEvalFunction.h"
#include "client/frame/Looper.h"
#include "client/frame/config/IFileProcessor.h"
#include "client/frame/config/OptionInterface.h"
#include "client/hud/HUDConditionSwitches.h"
#include "client/hud/MessageTips.h"
#include "client/render/quality/SavePowerModeSet.h"
#include "client/script_api/options/PerformanceInterface.h"
#include "client/script_api/options/PerformanceTiers.h"
#include "client/script_api/options/QualityOptions.h"
#include "engine/behaviour/BehaviourTree.h"
#include "engine/core/Naming.h"
#include "engine/platform/Application.h"
#include "tests/script/ScriptWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct GameServicesTest : testing::Test {
    ScriptWorld client;
    GameServicesTest() {
        client.Start();
        client.Run("G = Lua.GameInterface O = Lua.OptionInterface");
    }
    std::string Refusal(const std::string& statement) {
        client.Run("function Try() " + statement + " end");
        return client.Eval("select(2, pcall(Try))");
    }
};

TEST_F(GameServicesTest, NoticesOfScriptsReachTheNoticeDisplay) {
    struct Tips : SystemTips {
        std::vector<std::string> shown;
        void AddSystemNotify(const std::string& msg, bool merge) override {
            shown.push_back(fmt::format("system {} {}", msg, merge));
        }
        void AddPlayerNotify(const std::string& msg, bool) override { shown.push_back("player " + msg); }
        void AddPetFightTip(int64_t now, int64_t before) override {
            shown.push_back(fmt::format("{} {}", now, before));
        }
    };
    Tips tips;
    SystemTips::Provide(&tips);
    client.Run(
        "G.SendPlayerNotify('') G.SendPlayerNotify('a') G.SendPlayerNotifyMergeMsg('b') "
        "G.SendPlayerNotifyBottom('c') G.SendPetFightTip('12345678901', nil)");
    EXPECT_THAT(tips.shown, ElementsAre("player a", "system b true", "system c false", "12345678901 0"));
    EXPECT_THAT(Refusal("G.SendPetFightTip('many', '1')"), HasSubstr("many"));
    SystemTips::Provide(nullptr);
}

TEST_F(GameServicesTest, HealthBarSwitchListMustHoldPairsOfTypeAndState) {
    std::vector<int> heard;
    HUDConditionSwitches::EnableHUDHpbarCondition = [&](int kind, const auto& switchs) {
        heard = {kind, switchs[0].type, switchs[0].enable};
    };
    client.Run("G.EnableHUDHpbarCondition(1, {4, true})");
    EXPECT_THAT(heard, ElementsAre(1, 4, 1));
    constexpr std::pair<const char*, const char*> faults[]{
        {"nil", "switchs == null"}, {"{}", "switchs.Length == 0"}, {"{1, true, 2}", "switchs.Length is wrong"}};
    for (auto [list, text] : faults) {
        client.Run(fmt::format("G.EnableHUDHpbarCondition(1, {})", list));
        EXPECT_THAT(client.world.TakeComplaints(), ElementsAre(fmt::format("EnableHUDHpbarCondition {}", text)));
    }
    HUDConditionSwitches::EnableHUDHpbarCondition = [](int, const auto&) {};
}

TEST_F(GameServicesTest, ScriptsDefineIntegerFunctionsForTheClient) {
    EXPECT_EQ(client.Eval<int>("G.Define_GenericEvalIntFunction_2Int('sum', 3, function(a, b) return a + b end)"), 3);
    EXPECT_EQ(client.Eval<int>("G.Define_GenericEvalIntFunction_2Int('sum', 2, function() return 0 end)"), 3);
    const auto sum = GenericIntEvalFunction::Instance().GetEvalFunction<int>("sum");
    EXPECT_EQ(sum({4, 5, 6}), 9);
    EXPECT_EQ(sum({4}), 4);
}

TEST_F(GameServicesTest, BehaviourTreesAreFoundByTheirGroup) {
    Tags::Declare({"Finish"});
    AddBehaviourKinds();
    SceneObject& gate = SceneObject::Create("Gate");
    gate.SetTag("Finish");
    SceneObject& leaf = SceneObject::Create("leaf", &gate.transform());
    for (int group : {1, 2}) gate.AddComponent<BehaviourTree>([=](BehaviourTree& tree) { tree.group = group; });
    ScriptState::current().Set("gate", &gate);
    EXPECT_EQ(client.Eval("G.GetBehaviorTreeWithGroup(gate, 2).group .. G.GetBehaviorTreeWithGroup(gate, 3).group"),
              "21");
    client.Run("G.ActiveGameObjectsWithTag('Finish', false) G.PlayBehaviorTreeWithTag('Nowhere', 'Gate', 1)");
    EXPECT_TRUE(gate.activeSelf() && !leaf.activeSelf());
}

TEST_F(GameServicesTest, ScriptsReadFilesInTheirFolderByPlainName) {
    struct Disguise : DefaultFileProcessor {
        std::string ProcessFileName(const std::string& input) override { return "hash of " + input; }
    } packaged;
    IFileProcessor* before = std::exchange(GamePath::fileProcessor, &packaged);
    GamePath::writablePath = (client.folder / "own").string();
    WriteAtomically(client.folder / "own/notes.txt", std::string_view("mine"));
    EXPECT_EQ(client.Eval("G.ReadEncodeFileInWritable('notes.txt')"), "mine");
    EXPECT_THAT(Refusal("G.ReadEncodeFileInWritable('../main.lua')"), HasSubstr("main.lua"));
    GamePath::fileProcessor = before;
    GamePath::writablePath = client.folder.path().string();
}

TEST_F(GameServicesTest, ScreenSaverIsAddedOnlyOnce) {
    SceneObject& managers = ManagerRoot::GetOrCreate();
    client.Run("G.AddScreenSaverModeSet(60) G.AddScreenSaverModeSet(30)");
    const auto savers = managers.GetComponents<ScreenSaverModeSet>();
    ASSERT_EQ(savers.size(), 1u);
    EXPECT_EQ(savers[0]->myTime, 30);
    ScreenSaverModeSet::SetModeSetValue(0);
    client.Run("G.AddScreenSaverModeSet(30)");
    EXPECT_EQ(ScreenSaverModeSet::mySetValue, 1) << "choosing a time switches the screen saver on again";
}

TEST_F(GameServicesTest, ScriptsChooseTheGraphicsQuality) {
    client.Run("O.m_SupportProjectShadow = true O.InitGraphicsQuality(1) O.InitGraphicsQuality(3)");
    EXPECT_TRUE(OptionInterface::EnablePlayerShadow() && !OptionInterface::EnableEntityShadow());
    client.Run("O.InitGraphicsQuality(2) O.SetQualitySettingLevel(5, true) O.SetTargetFrameRate(40)");
    EXPECT_FALSE(OptionInterface::CameraEffects_SupportRadialBlur);
    EXPECT_EQ(OptionInterface::qualitySettingsLevel, 3);
    EXPECT_EQ(Application::targetFrameRate, 40);
    client.Run("O.SetTemperatureSettings(0)");
    EXPECT_EQ(Application::targetFrameRate, 40) << "the last chosen frame rate stays";
    client.Run("O.InitGraphicsQuality(0) O.m_SupportProjectShadow = false O.SetTargetFrameRate(60)");
    for (auto [radius, scale] : {std::pair(1.0f, 1.0f), {5, 2.5f}, {20, 4}})
        EXPECT_EQ(OptionInterface::GetShadowScale(radius), scale);
    client.Run("O.Selection_Shadow_MinRadius = 0");
    EXPECT_EQ(OptionInterface::GetShadowScale(5), 1);
    client.Run("O.Selection_Shadow_MinRadius = 2");
    Application::targetFrameRate = -1;
}

TEST_F(GameServicesTest, FrameRateSelectsThePerformanceTier) {
    constexpr const char* tiers = R"([
        {"name": "slow", "targetFrameRatePercent": 0.5, "loadSetting": {"gamePlayLoadAssetMaxCount": 1}},
        {"name": "fair", "targetFrameRatePercent": 0.8, "poolSetting": {"gamePlayInstantiateHitMaxTime": 7}},
        {"name": "fast"}])";
    const auto budgets = [] { return AssetBundleSystemLocator::performanceSetting; };
    const int before = budgets()->loadAssetMaxCount();
    SceneObject& object = SceneObject::Create("performance");
    auto& performance = object.AddComponent<PerformanceInterface>([&](PerformanceInterface& made) {
        const std::string_view text = tiers;
        made.m_PerformanceSettingTextAsset = new TextAsset(Bytes(text.begin(), text.end()));
        made.m_UppdateCheckFrameCount = 10;
    });
    client.world.Frame(0.02f);
    EXPECT_EQ(budgets()->loadAssetMaxCount(), 8);  // This limit holds while a map loads.
    performance.BeforeDoneLoading();
    client.world.Frames(60, 0.05f);  // 20 frames a second, between the tiers' limits of 15 and 24
    EXPECT_EQ(budgets()->poolInstantiateMaxTime(), 7);
    EXPECT_EQ(performance.settings()[0].frameRateBelow, 15);
    client.world.Focus(false);
    client.world.Frames(30, 0.2f);
    EXPECT_EQ(budgets()->poolInstantiateMaxTime(), 7) << "some desktops draw hidden windows only 5 times a second";
    client.world.Focus(true);
    client.world.Frames(30, 0.1f);  // 10 frames a second.
    EXPECT_EQ(budgets()->loadAssetMaxCount(), 1);
    QualityOptions::PerformanceInterface_Enable(false, 0, 0);
    performance.BeforeStartLoading();
    performance.BeforeDoneLoading();
    client.world.Frames(5);
    EXPECT_EQ(performance.frameTimeCounter().fpsSamplesCount(), 0) << "scripts have switched the measuring off";
    DestroyImmediate(object);
    EXPECT_EQ(budgets()->loadAssetMaxCount(), before);
}

TEST_F(GameServicesTest, SlowMinuteDoesNotLimitLoadingForEver) {
    auto& performance =
        SceneObject::Create("performance").AddComponent<PerformanceInterface>([](PerformanceInterface& made) {
            made.m_PerformanceSettingTextAsset = new TextAsset(PerformanceTiers());
        });
    client.world.Frame(0.02f);
    performance.BeforeDoneLoading();
    const int usual = performance.poolInstantiateMaxTime();
    client.world.Frames(400, 0.15f);
    EXPECT_LT(performance.poolInstantiateMaxTime(), usual);
    performance.BeforeStartLoading();
    performance.BeforeDoneLoading();
    client.world.Frames(400, 1 / 60.0f);
    EXPECT_EQ(performance.poolInstantiateMaxTime(), usual);
}

}  // namespace
}  // namespace client
