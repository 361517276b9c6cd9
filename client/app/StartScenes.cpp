#include "client/app/StartScenes.h"

#include "client/app/FirstInstallScript.h"
#include "client/app/LoadingScript.h"
#include "client/app/MainEntry.h"
#include "client/app/StartTrouble.h"
#include "client/app/UpdateScript.h"
#include "client/frame/ApplicationStateController.h"
#include "client/frame/device/DeviceComponent.h"
#include "engine/core/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/text/Text.h"

namespace client {
namespace {

// Numbers 225 to 228 are keys of the configuration.
constexpr const char* builtInTexts = R"({
"intKeys":      [25, 26, 27, 28, 29, 30, 32, 38, 39, 44, 119, 194, 195, 196, 225, 227, 228],
"stringValues": ["目标太远", "向目标冲刺", "追赶目标 {0}", "没有可以攻击的目标", "摇杆移动中，不追赶目标", "没有玩家",
                 "行为图在 15 步内没有结果", "位移技能需要目标", "位移技能的目标已消失", "没有这个技能 ", "进入 {0}", "即将进入游戏", "正在加载资源", "正在加载数据", "appReview", "WWWLoader.downloadTimeCheckInterval",
                 "WWWLoader.downloadingMax"]
})";

void Start() {
    SceneObject& application = SceneObject::Create("Application");
    application.AddComponent<ApplicationStateController>();
    application.AddComponent<DeviceComponent>();
    application.AddComponent<StartTrouble>();
    SceneObject::Create("MainEntry").AddComponent<MainEntry>([](MainEntry& entry) {
        entry.CSTRING_CNTextAsset = builtInTexts;
    });
}

// A dark screen with a bar at its lower edge, a line above it and a number beside it.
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
        Box("Background", object, {0, 0}, {1, 1}, {0.05f, 0.06f, 0.09f, 1});
        SceneObject& track = Box("Bar", object, {0.2f, 0.1f}, {0.8f, 0.115f}, {0.2f, 0.22f, 0.28f, 1});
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
    ProgressScreen screen("InstallScreen", "正在安装");
    SceneObject::Create("FirstInstall").AddComponent<FirstInstallScript>([&](FirstInstallScript& script) {
        script.installCanvas = &screen.canvas->sceneObject();
        script.canvasGroup = &screen.canvas->sceneObject().AddComponent<CanvasGroup>();
        script.progressValue = screen.bar;
        script.progressTxt = screen.percent;
    });
}

// Until its component is on, the scripts show on it how the update goes.
void Loading() {
    ProgressScreen screen("LoadingScreen", "正在启动");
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

}  // namespace

void StartScenes::Install() {
    static const int source = Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
        if (name == "Start") return Start;
        if (name == "FirstInstall") return FirstInstall;
        if (name == "Loading") return Loading;
        return nullptr;
    });
    (void)source;
}

}  // namespace client
