#include "client/app/StartScenes.h"

#include "client/app/ApplicationStateController.h"
#include "client/app/DeviceComponent.h"
#include "client/app/FirstInstallScript.h"
#include "client/app/LoadingScript.h"
#include "client/app/MainEntry.h"
#include "client/app/UpdateScript.h"
#include "engine/core/Scene.h"

namespace client {
namespace {

// Numbers 225 to 228 are keys of the configuration.
constexpr const char* builtInTexts = R"({
"intKeys":      [119, 194, 195, 196, 225, 227, 228],
"stringValues": ["进入 {0}", "即将进入游戏", "正在加载资源", "正在加载数据", "appReview", "WWWLoader.downloadTimeCheckInterval",
                 "WWWLoader.downloadingMax"]
})";

void Start() {
    SceneObject& application = SceneObject::Create("Application");
    application.AddComponent<ApplicationStateController>();
    application.AddComponent<DeviceComponent>();
    SceneObject::Create("MainEntry").AddComponent<MainEntry>([](MainEntry& entry) {
        entry.CSTRING_CNTextAsset = builtInTexts;
    });
}

void FirstInstall() {
    SceneObject::Create("FirstInstall").AddComponent<FirstInstallScript>();
}

void Loading() {
    SceneObject& loading = SceneObject::Create("Loading");
    loading.AddComponent<LoadingScript>([](LoadingScript& script) { script.SetEnabled(false); });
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
