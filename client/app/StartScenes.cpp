#include "client/app/StartScenes.h"

#include "client/actor/model/PoseHeightOffset.h"
#include "client/app/FirstInstallScript.h"
#include "client/app/LoadingScript.h"
#include "client/app/MainEntry.h"
#include "client/app/MapLoadingScreen.h"
#include "client/app/StartTrouble.h"
#include "client/app/UpdateScript.h"
#include "client/common/components/MeshEffects.h"
#include "client/debug/console/DebugScreen.h"
#include "client/entity/world/SceneHistory.h"
#include "client/files/BriskJsonConfig.h"
#include "client/frame/ApplicationStateController.h"
#include "client/frame/device/DeviceComponent.h"
#include "client/gamestate/input/PCKeyBoard.h"
#include "client/render/quality/DynamicResolutionManager.h"
#include "client/render/quality/GameConfigAsset.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/LoadScene.h"
#include "client/script_api/SceneInterface.h"
#include "client/script_api/entity/EntityDetector.h"
#include "client/script_api/options/PerformanceInterface.h"
#include "engine/core/Scene.h"
#include "engine/json/Json.h"
#include "engine/json/Records.h"
#include "engine/platform/SystemLanguage.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/text/Text.h"

namespace client {
namespace {

// The texts that are needed before any bundle is open. Numbers 225 to 228 are keys of the configuration.
constexpr std::pair<int, const char*> builtInTexts[] = {
    {7, "文件夹不能复制到它自己里面"},
    {9, " 不存在"},
    {10, "正在查找不用的资源"},
    {11, "可用内存还剩 {0}M"},
    {16, "正在释放资源"},
    {25, "目标太远"},
    {26, "向目标冲刺"},
    {27, "追赶目标 {0}"},
    {28, "没有可以攻击的目标"},
    {29, "摇杆移动中，不追赶目标"},
    {30, "没有玩家"},
    {32, "行为图在 15 步内没有结果"},
    {34, "部件 {0} 没有可用的网格"},
    {38, "位移技能需要目标"},
    {39, "位移技能的目标已消失"},
    {42, "没有这个状态 "},
    {44, "没有这个技能 "},
    {57, "1 根骨骼"},
    {58, "2 根骨骼"},
    {59, "4 根骨骼"},
    {60, "完整贴图"},
    {61, "二分之一"},
    {62, "四分之一"},
    {63, "八分之一"},
    {64, "不同步"},
    {74, "无法读取地图配置: "},
    {76, "加载地图 {0}, 数据 {1}, 编号 {2}"},
    {77, "地图已就绪: {0}"},
    {79, "请重新启动游戏"},
    {119, "进入 {0}"},
    {121, ": 换身后不保留, 因为它带有挂在身上的特效"},
    {122, "状态 {0} 不能同时播放动作和行为"},
    {153, "服务器时间: "},
    {194, "即将进入游戏"},
    {195, "正在加载资源"},
    {196, "正在加载数据"},
    {203, "UFDL.NeedUpdate file={0} version={1} size={2}"},
    {204, "UFDL.NeedUpdate id={0} from version={1}"},
    {205, " version={0}"},
    {206, " count={0}"},
    {207, " size={0}"},
    {225, "appReview"},
    {227, "WWWLoader.downloadTimeCheckInterval"},
    {228, "WWWLoader.downloadingMax"},
};

// What players read of them on a device that speaks another language than Chinese.
constexpr std::pair<int, const char*> englishTexts[] = {{74, "Unreadable map: "},   {79, "Please start the game again"},
                                                        {119, "Entering {0}"},      {194, "Almost there"},
                                                        {195, "Loading the world"}, {196, "Loading its books"}};

bool SpeaksChinese() {
    return SystemLanguage().starts_with("zh");
}

std::string BuiltInTexts() {
    std::map<int, const char*> texts(std::begin(builtInTexts), std::end(builtInTexts));
    if (!SpeaksChinese())
        for (auto [key, text] : englishTexts) texts[key] = text;
    boost::json::array keys, values;
    for (auto [key, text] : texts) {
        keys.emplace_back(key);
        values.emplace_back(text);
    }
    return WriteJson(boost::json::value{{"intKeys", keys}, {"stringValues", values}});
}

// On foot the sign over the head sits right above it; in the air and on a mount everything is higher.
Strong<GameConfigAsset> GameConfig() {
    Strong<GameConfigAsset> config = MakeAsset<GameConfigAsset>();
    for (auto [name, height] : {std::pair("default", 0.3f), {"stand", 0.3f}, {"attachment", 0.9f}}) {
        PoseHeightOffset pose = MakeAsset<PoseHeightOffsetScriptableObject>();
        pose->SetName(name);
        pose->billboardOffset = pose->NPCBillboardOffset = height;
        config->m_PredefinePoseHeightOffsetScriptableObjects.emplace_back(pose);
    }
    return config;
}

// On a desktop. Scripts may give others, and players choose their own.
std::string Keys() {
    constexpr std::tuple<const char*, char, const char*> ways[] = {
        {"goforward", 'w', "前进"}, {"goback", 's', "后退"}, {"goleft", 'a', "左移"}, {"goright", 'd', "右移"}};
    PCKeyBoard::Models keys;
    for (auto [action, key, label] : ways) {
        PCKeyBoard::Model model{.key = action, .keycode = key, .showName = label};
        model.keyDownFuncType = model.keyUpFuncType = model.keyPressFuncType = PCKeyBoard::FunctionType::PlinthFunc;
        model.keyDownFunc = "PlayerMoveDown";
        model.keyUpFunc = "PlayerMoveUp";
        model.keyPressFunc = "PlayerMovePress";
        keys.push_back(model);
    }
    // What the game's scripts do, once they have these functions.
    auto script = [&](std::string action, int key, std::string label, const char* function, std::string down,
                      std::string up = {}) {
        PCKeyBoard::Model model{.key = std::move(action), .keycode = key, .showName = std::move(label)};
        const auto call = [&](const std::string& argument) {
            return fmt::format("if {0} then {0}({1}) end", function, argument);
        };
        model.keyDownFuncType = PCKeyBoard::FunctionType::LuaFunc;
        model.keyDownFunc = call(down);
        if (!up.empty()) {
            model.keyUpFuncType = PCKeyBoard::FunctionType::LuaFunc;
            model.keyUpFunc = call(up);
        }
        keys.push_back(model);
    };
    script("attack", int(KeyCode::Space), "攻击", "HoldAttack", "true", "false");
    script("autoplay", int(KeyCode::Tab), "自动战斗", "ToggleAutoPlay", "");
    script("map", 'm', "地图", "ToggleMap", "");
    script("hero", 'c', "角色", "ToggleHero", "");
    script("settings", 'o', "设置", "ToggleSettings", "");
    for (int i = 1; i <= 4; ++i)
        script(fmt::format("skill{}", i), '0' + i, fmt::format("技能 {}", i), "UseSkill", std::to_string(i));
    return PCKeyBoard::WriteModels(keys);
}

// The slower it runs, the less a frame may load while one plays. Maps load at full speed.
Bytes PerformanceTiers() {
    struct Tier {
        const char* name;
        float percent;
        int loads, copies, milliseconds;
    };
    std::vector<PerformanceSetting> tiers;
    for (const Tier& tier : {Tier{"slow", 0.5f, 1, 1, 5}, {"fair", 0.8f, 2, 2, 10}, {"smooth", 1, 4, 4, 15}}) {
        PerformanceSetting& made = tiers.emplace_back();
        made.name = tier.name;
        made.targetFrameRatePercent = tier.percent;
        made.loadSetting = {tier.loads, 64};
        made.poolSetting = made.gameObjectSetting = {64, 33, tier.copies, tier.milliseconds};
    }
    const std::string text = WriteJson<std::vector<PerformanceSetting>>(tiers);
    return Bytes(text.begin(), text.end());
}

void Start() {
    SceneObject& application = SceneObject::Create("Application");
    application.AddComponent<ApplicationStateController>();
    application.AddComponent<DeviceComponent>();
    application.AddComponent<StartTrouble>();
    CreateDebugScreen();
    SceneObject& configuration = SceneObject::Create("Configuration");
    configuration.KeepAcrossScenes();
    configuration.AddComponent<BriskJsonConfig>([](BriskJsonConfig& made) {
        // How far a map's bar is after each stage, and how long that takes on a phone.
        constexpr std::pair<float, float> stages[] = {{3, 0.2f},  {20, 2},    {60, 3},    {66, 0.3f}, {72, 0.3f},
                                                      {76, 0.2f}, {80, 0.2f}, {95, 1.5f}, {100, 0.5f}};
        for (auto [end, seconds] : stages)
            made.m_LoadingStages.push_back({.stage = int(made.m_LoadingStages.size()),
                                            .end = end,
                                            .guessLoadTime = seconds,
                                            .followsSceneLoad = end == 60});
        made.GameConfigAsset = GameConfig();
        // Bones for each corner of a skin, level by level.
        made.QualitySettingsDefaultAsset = new TextAsset(ToBytes(
            R"({"qualitySettingsDefaultData": [{"skinWeights": 1}, {"skinWeights": 2}, {"skinWeights": 4}, {"skinWeights": 4}]})"));
    });
    SceneObject& services = SceneObject::Create("Services");
    services.KeepAcrossScenes();
    services.AddComponent<SceneHistory>();
    services.AddComponent<EntityDetector>();
    services.AddComponent<PerformanceInterface>(
        [](PerformanceInterface& made) { made.m_PerformanceSettingTextAsset = new TextAsset(PerformanceTiers()); });
    services.AddComponent<DynamicResolutionManager>();
    services.AddComponent<PCKeyBoard_PCZuJian>([](PCKeyBoard_PCZuJian& made) {
        made.defaultConfigJson = Keys();
        made.skipCompomentName = {"InputField"};
        auto walk = std::make_shared<PCKeyBoardPCZuJian_CMD_Move>();
        walk->Register();
        made.Cmds = {walk};
    });
    SceneObject::Create("MainEntry").AddComponent<MainEntry>([](MainEntry& entry) {
        entry.CSTRING_CNTextAsset = BuiltInTexts();
    });
}

// An evening sky with a bar at its lower edge, a line above it and a number beside it.
struct ProgressScreen {
    Canvas* canvas;
    Slider* bar;
    Text *message, *percent;

    ProgressScreen(const char* name, const char* text) {
        SceneObject& object = SceneObject::Create(name);
        canvas = &object.AddComponent<Canvas>();
        object.AddComponent<CanvasScaler>([](CanvasScaler& scaler) {
            scaler.scaleMode = ScaleMode::ScaleWithScreenSize;
            scaler.referenceResolution = {1280, 720};
        });
        Box("Background", object, {0, 0}, {1, 1}, Color::white)
            .AddComponent<GradientMeshEffect>([](GradientMeshEffect& sky) {
                sky.topColor = {13, 17, 38, 255};
                sky.bottomColor = {74, 48, 66, 255};
            });
        SceneObject& track = Box("Bar", object, {0.2f, 0.1f}, {0.8f, 0.115f}, {0.05f, 0.05f, 0.1f, 1});
        SceneObject& fill = Box("Fill", track, {0, 0}, {1, 1}, {0.95f, 0.75f, 0.35f, 1});
        bar = &track.AddComponent<Slider>([&](Slider& made) { made.fillRect = &RectTransform::Of(fill); });
        message = &Line("Message", object, {0.2f, 0.12f}, {0.8f, 0.17f});
        percent = &Line("Percent", object, {0.81f, 0.085f}, {0.9f, 0.13f});
        message->SetText(text);
    }

private:
    static SceneObject& Part(const char* name, SceneObject& parent, Vec2 low, Vec2 high) {
        SceneObject& object = SceneObject::Create(name, &parent.transform());
        RectTransform& place = RectTransform::Of(object);
        place.SetAnchors(low, high);
        place.SetSizeDelta({});
        return object;
    }
    static SceneObject& Box(const char* name, SceneObject& parent, Vec2 low, Vec2 high, const Color& color) {
        SceneObject& object = Part(name, parent, low, high);
        object.AddComponent<UIImage>().SetColor(color);
        return object;
    }
    static Text& Line(const char* name, SceneObject& parent, Vec2 low, Vec2 high) {
        Text& text = Part(name, parent, low, high).AddComponent<Text>();
        text.SetFontSize(22);
        text.SetAlignment(TextAnchor::MiddleCenter);
        return text;
    }
};

void FirstInstall() {
    ProgressScreen screen("InstallScreen", SpeaksChinese() ? "正在安装" : "Installing");
    SceneObject::Create("FirstInstall").AddComponent<FirstInstallScript>([&](FirstInstallScript& script) {
        script.installCanvas = &screen.canvas->sceneObject();
        script.canvasGroup = &screen.canvas->sceneObject().AddComponent<CanvasGroup>();
        script.progressValue = screen.bar;
        script.progressTxt = screen.percent;
    });
}

// Until its component is on, the scripts show on it how the update goes.
void Loading() {
    ProgressScreen screen("LoadingScreen", SpeaksChinese() ? "正在启动" : "Starting");
    SceneObject& loading = SceneObject::Create("Loading");
    loading.AddComponent<LoadingScript>([&](LoadingScript& script) {
        script.SetEnabled(false);
        script.m_AssetBundleInitializer = &screen.canvas->sceneObject();
        script.m_LoadingProgress = screen.bar;
        script.m_LoadingText = screen.message;
        script.m_ProgressValueText = screen.percent;
    });
    loading.AddComponent<UpdateScript>();
}

// Between two maps. The next one comes beside it.
SceneObject& BetweenMaps() {
    ProgressScreen screen("MapLoadingScreen", "");
    screen.canvas->SetSortingOrder(1000);
    return screen.canvas->sceneObject()
        .AddComponent<MapLoadingScreen>([&](MapLoadingScreen& made) {
            made.bar = screen.bar;
            made.message = screen.message;
            made.percent = screen.percent;
        })
        .sceneObject();
}
void BetweenMapsWithLoad() {
    BetweenMaps().AddComponent<LoadScene>();
}

}  // namespace

void StartScenes::Install() {
    static const int source = Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
        if (name == "Start") return Start;
        if (name == "FirstInstall") return FirstInstall;
        if (name == "Loading") return Loading;
        if (name == MapManager::loadSceneName) return BetweenMapsWithLoad;
        if (name == SceneInterface::EmptyScene_LoadSceneMode_Single) return BetweenMaps;
        return nullptr;
    });
    (void)source;
}

}  // namespace client
