// Commands about configuration, network, device and engine.
#include "client/assets/bundles/AssetBundleCacheManager.h"
#include "client/assets/bundles/ReleaseAssetController.h"
#include "client/debug/console/DebugTexts.h"
#include "client/debug/console/Receivers.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/device/PhoneNativeHelper.h"
#include "client/frame/log/SecretsInLog.h"
#include "client/net/NetworkHelper.h"
#include "client/render/quality/DynamicResolutionManager.h"
#include "client/render/shader/ShaderUpdater.h"
#include "client/script_api/ApplicationInterface.h"
#include "engine/files/Files.h"
#include "engine/render/RenderSettings.h"

namespace client {
namespace {

using Console = BriskDebugTCP;
using Args = DebugArguments;

// Logs a line for each entry, between a "begin" and an "end".
void LogEntries(const std::string& title, std::string_view word, const PropertiesReader::Properties& entries) {
    LogInfo("{} begin", title);
    for (const auto& [key, value] : entries) LogInfo("{} {} = {}", word, key, Loggable(key, value));
    LogInfo("{} end", title);
}

void LogConfiguration(Console&, const Args&) {
    const PropertiesReader* config = AppDataModel::GetAppConfig();
    LogEntries("appconfig.all", "appconfig", config ? config->AllProperties() : PropertiesReader::Properties());
}

void LogVersions(Console&, const Args&) {
    const std::string file = JoinPath(GamePath::cachePath, AppDataModel::version_json);
    LogEntries("version.all", "version", PropertiesReader::LoadFormFile(file).AllProperties());
}

void ChangeConfiguration(const std::function<void(PropertiesReader&)>& change) {
    const std::string folder =
        AppDataModel::AppConfig_DIRECTORY.empty() ? GamePath::writablePath : AppDataModel::AppConfig_DIRECTORY;
    const std::string file = JoinPath(folder, AppDataModel::AppConfig_FILENAME);
    PropertiesReader config = PropertiesReader::LoadFormFile(file);
    change(config);
    config.Write(file);
}

void Ping(Console& console, const Args& args) {
    NetworkHelper::Ping(args.Text(1), args.Number<float>(2), args.Number<float>(3), {&console, &Console::PingResult});
}

void SetTimeScale(Console& console, const Args& args) {
    const float scale = args.Has(1) ? args.Number<float>(1) : Time::scale() < 0.01f ? 1 : 0;
    // Releases the previous claim first. The new claim is then the latest one and wins over all others.
    console.gamePace.End();
    Time::SetScale(scale, console.gamePace);
}

void LogBundles(Console&, const Args&) {
    LogWarning("kiln.AssetBundle.GetAllLoadedAssetBundles Begin");
    if (AssetBundleCacheManager::hasInstance())
        for (const auto& [name, record] : AssetBundleCacheManager::Instance().loadedAssetBundles())
            LogWarning("{}", name);
    LogWarning("kiln.AssetBundle.GetAllLoadedAssetBundles End");
}

// Shows or hides the panel for dynamic resolution, which only exists if the content brings one.
void ToggleResolutionPanel(Console&, const Args&) {
    const DynamicResolutionManager* manager = DynamicResolutionManager::Instance();
    SceneObject* panel = manager ? manager->debugPanel.get() : nullptr;
    if (panel) panel->SetActive(!panel->activeSelf());
}

}  // namespace

BriskDebugInternalCommandReceiver::BriskDebugInternalCommandReceiver()
    : CommandReceiver({
          {"appconfig.all", LogConfiguration},
          {"appconfig.api", [](Console&, const Args&) { LogInfo("appconfig.api = {}", AppDataModel::API_LEVEL_NUM); }},
          {"appconfig.version.all", LogVersions},
          {"appconfig.write",
           [](Console&, const Args& args) {
               ChangeConfiguration([&](PropertiesReader& config) { config.SetString(args.Text(1), args.Text(2)); });
           }},
          {"appconfig.remove",
           [](Console&, const Args& args) {
               ChangeConfiguration([&](PropertiesReader& config) { config.RemoveKey(args.Text(1)); });
           }},
          {"shader.resetMobileTime",
           [](Console&, const Args&) {
               if (ShaderUpdater::hasInstance()) ShaderUpdater::Instance()->Reset();
           }},
      }) {}

BriskDebugNetworkCommandReceiver::BriskDebugNetworkCommandReceiver()
    : CommandReceiver({
          {"http.get", [](Console& console, const Args& args) { console.HttpGet(args.Text(1), args.Text(2)); }},
          {"http.put",
           [](Console& console, const Args& args) { console.HttpPut(args.Text(1), args.Text(2), args.Text(3)); }},
          {"http.post",
           [](Console& console, const Args& args) { console.HttpPost(args.Text(1), args.Text(2), args.Text(3)); }},
          {"ping", Ping},
      }) {}

BriskDebugPhoneCommandReceiver::BriskDebugPhoneCommandReceiver()
    : CommandReceiver({
          {"phone.info",
           [](Console&, const Args&) { LogInfo("GetIMEI:{}", PhoneNativeHelperManager::Instance().GetIMEI()); }},
          {"phone.mem",
           [](Console&, const Args&) {
               for (const std::string& line : MemoryLinesOf(PhoneNativeHelperManager::Instance())) LogInfo("{}", line);
           }},
          {"phone.infoView", [](Console& console, const Args&) { console.SetViewTab(Console::InfoType::PhoneView); }},
      }) {}

BriskDebugKilnCommandReceiver::BriskDebugKilnCommandReceiver()
    : CommandReceiver({
          {"system.gc",
           [](Console&, const Args&) {
               MemoryInterface::GC_Collect();
               ReleaseAssetController::UnloadUnusedAssets();
           }},
          {"kiln.Time.timeScale", SetTimeScale},
          {"kiln.AssetBundle.GetAllLoadedAssetBundles", LogBundles},
          {"kiln.dynamicResolution", ToggleResolutionPanel},
          {"kiln.renderSettings.fog",
           [](Console& console, const Args&) {
               console.SetLogText(fmt::format("renderSettings.fog:{}", TrueOrFalse(RenderSettings::active().fog)));
           }},
      }) {}

}  // namespace client
