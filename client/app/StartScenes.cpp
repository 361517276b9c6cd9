/*
 * Builds the first scenes and the screens between maps in code, so that they need no content.
 * Install adds a source to Scenes that answers a scene's name with a builder function, and the
 * builder creates the scene's objects when it is called. FirstInstall, Loading and BetweenMaps
 * each make a ProgressScreen and pass its parts to the script that drives them. In "Loading" two
 * scripts share one object: UpdateScript works first and then enables LoadingScript.
 */
#include "client/app/StartScenes.h"

#include "client/app/BuiltInTexts.h"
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
#include "client/gamestate/input/DefaultKeys.h"
#include "client/gamestate/input/PCKeyBoard.h"
#include "client/render/quality/DynamicResolutionManager.h"
#include "client/scene/live/MapManager.h"
#include "client/scene/loading/LoadScene.h"
#include "client/scene/loading/MapLoadProgress.h"
#include "client/script_api/SceneInterface.h"
#include "client/script_api/entity/EntityDetector.h"
#include "client/script_api/options/PerformanceInterface.h"
#include "client/script_api/options/PerformanceTiers.h"
#include "engine/core/Scene.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/events/EventSystem.h"
#include "engine/ui/text/Text.h"

namespace client {
namespace {

// The number of bones per vertex of a skinned mesh, for each quality level of the engine.
constexpr std::string_view skinBones =
    R"({"qualitySettingsDefaultData": [{"skinWeights": 1}, {"skinWeights": 2}, {"skinWeights": 4}, {"skinWeights": 4}]})";

// The builder of the scene "Start". Configuration and Services are kept across scenes, so that
// their components outlive the change to the next one. MainEntry is created last, when the objects
// it may rely on exist already.
void Start() {
    SceneObject& application = SceneObject::Create("Application");
    application.AddComponent<ApplicationStateController>();
    application.AddComponent<DeviceComponent>();
    application.AddComponent<StartTrouble>();
    CreateDebugScreen();
    SceneObject& configuration = SceneObject::Create("Configuration");
    configuration.KeepAcrossScenes();
    configuration.AddComponent<BriskJsonConfig>([](BriskJsonConfig& made) {
        made.m_LoadingStages = MapLoadProgress::UsualStages();
        // An entry's position is the quality level: level 0 uses one bone per vertex, level 1 two,
        // and levels 2 and 3 use four.
        made.QualitySettingsDefaultAsset = new TextAsset(ToBytes(skinBones));
    });
    SceneObject& services = SceneObject::Create("Services");
    services.KeepAcrossScenes();
    services.AddComponent<SceneHistory>();
    services.AddComponent<EntityDetector>();
    services.AddComponent<PerformanceInterface>(
        [](PerformanceInterface& made) { made.m_PerformanceSettingTextAsset = new TextAsset(PerformanceTiers()); });
    services.AddComponent<DynamicResolutionManager>();
    services.AddComponent<PCKeyBoard_PCZuJian>([](PCKeyBoard_PCZuJian& made) {
        made.defaultConfigJson = new TextAsset(ToBytes(DefaultKeys()));
        made.skipCompomentName = {"InputField"};
        auto walk = std::make_shared<PCKeyBoardPCZuJian_CMD_Move>();
        walk->Register();
        made.Cmds = {walk};
    });
    SceneObject::Create("MainEntry").AddComponent<MainEntry>([](MainEntry& entry) {
        entry.CSTRING_CNTextAsset = BuiltInTexts();
    });
}

// An evening sky with a progress bar at the lower edge, a text above it and a percentage beside it.
struct ProgressScreen {
    Canvas* canvas;
    Slider* bar;
    Text *message, *percent;

    // The struct merely points to scene objects and doesn't own them. A builder can therefore keep
    // it as a local: the screen stays when the struct is gone.
    ProgressScreen(const char* name, const char* text) {
        SceneObject& object = SceneObject::Create(name);
        canvas = &object.AddComponent<Canvas>();
        object.AddComponent<CanvasScaler>([](CanvasScaler& scaler) {
            scaler.scaleMode = ScaleMode::ScaleWithScreenSize;
            // Sizes are meant for 1280 by 720 and scaled from there: on a screen of 2560 by 1440
            // the font size 22 appears as 44.
            scaler.referenceResolution = {1280, 720};
        });
        object.AddComponent<GraphicRaycaster>();  // blocks touches for everything behind it
        Box("Background", object, {0, 0}, {1, 1}, Color::white)
            .AddComponent<GradientMeshEffect>([](GradientMeshEffect& sky) {
                sky.topColor = {13, 17, 38, 255};
                sky.bottomColor = {74, 48, 66, 255};
            });
        // Anchors are fractions of the parent, measured from the lower left. At 1280 by 720 this
        // bar starts at x = 256 and is 768 wide and 10.8 high.
        SceneObject& track = Box("Bar", object, {0.2f, 0.1f}, {0.8f, 0.115f}, {0.05f, 0.05f, 0.1f, 1});
        // Fill is a child of the track, so its anchors from 0 to 1 cover the track and not the
        // whole screen.
        SceneObject& fill = Box("Fill", track, {0, 0}, {1, 1}, {0.95f, 0.75f, 0.35f, 1});
        bar = &track.AddComponent<Slider>([&](Slider& made) { made.fillRect = &RectTransform::Of(fill); });
        message = &Line("Message", object, {0.2f, 0.12f}, {0.8f, 0.17f});
        // Starts at 0.81, just right of the bar, which ends at 0.8.
        percent = &Line("Percent", object, {0.81f, 0.085f}, {0.9f, 0.13f});
        message->SetText(text);
    }

private:
    // Creates a child whose rectangle is given by its anchors alone. The size delta is added to
    // the anchored area, so it has to be zero for the part to end exactly at low and high.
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
    ProgressScreen screen("InstallScreen", FirstTexts().installing);
    // The lambda refers to the local screen, so it has to run before FirstInstall returns.
    SceneObject::Create("FirstInstall").AddComponent<FirstInstallScript>([&](FirstInstallScript& script) {
        script.installCanvas = &screen.canvas->sceneObject();
        script.canvasGroup = &screen.canvas->sceneObject().AddComponent<CanvasGroup>();
        script.progressValue = screen.bar;
        script.progressTxt = screen.percent;
    });
}

// Fills the screen with a dusk colour. On a slow device, up to two seconds pass between the end of the loading screen
// and the scripts' first window, and the screen would be black. The camera is destroyed with the scene when the first
// map loads.
void ShowDusk() {
    SceneObject::Create("Dusk").AddComponent<Camera>([](Camera& eye) {
        // With an empty mask the camera draws no objects and only clears the screen to its colour.
        // The low depth lets it go first, so that cameras of a higher depth draw over it.
        eye.cullingMask = 0;
        eye.depth = -100;
        eye.clearFlags = CameraClearFlags::SolidColor;
        eye.backgroundColor = {0.17f, 0.13f, 0.2f, 1};
    });
}

// Creates the scene "Loading". Until its LoadingScript is enabled, the scripts show the progress of the update on this
// screen.
void Loading() {
    ShowDusk();
    ProgressScreen screen("LoadingScreen", FirstTexts().starting);
    SceneObject& loading = SceneObject::Create("Loading");
    loading.AddComponent<LoadingScript>([&](LoadingScript& script) {
        // Stays disabled until UpdateScript::EnableLoadScript enables it after the update;
        // otherwise loading could begin with files that are about to be patched.
        script.SetEnabled(false);
        script.m_AssetBundleInitializer = &screen.canvas->sceneObject();
        // The bar and the two texts are a first choice: UpdateScriptUtils::BindUILoading replaces
        // them with the elements of the scripts' own window.
        script.m_LoadingProgress = screen.bar;
        script.m_LoadingText = screen.message;
        script.m_ProgressValueText = screen.percent;
    });
    // Has to be on the same object as the LoadingScript, because UpdateScript::Start looks for it
    // with GetComponent.
    loading.AddComponent<UpdateScript>();
}

// Creates the screen that is shown between two maps. The next map is loaded additively, so that the screen survives.
SceneObject& BetweenMaps() {
    ProgressScreen screen("MapLoadingScreen", "");
    // The high order puts this screen in front of canvases with a lower one, such as those of the
    // map that is being loaded.
    screen.canvas->SetSortingOrder(1000);
    // Returns the canvas object, so that BetweenMapsWithLoad can add its LoadScene to it.
    return screen.canvas->sceneObject()
        .AddComponent<MapLoadingScreen>([&](MapLoadingScreen& made) {
            made.bar = screen.bar;
            made.message = screen.message;
            made.percent = screen.percent;
        })
        .sceneObject();
}
void BetweenMapsWithLoad() {
    // The same screen with a LoadScene on it. The scene MapManager::loadSceneName gets this
    // variant, the empty scene the plain one.
    BetweenMaps().AddComponent<LoadScene>();
}

}  // namespace

void StartScenes::Install() {
    // The static local makes the registration happen once, however often Install is called.
    static const int source = Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
        if (name == "Start") return Start;
        if (name == "FirstInstall") return FirstInstall;
        if (name == "Loading") return Loading;
        if (name == MapManager::loadSceneName) return BetweenMapsWithLoad;
        if (name == SceneInterface::EmptyScene_LoadSceneMode_Single) return BetweenMaps;
        // No builder means that this source doesn't have the scene.
        return nullptr;
    });
    (void)source;
}

}  // namespace client
