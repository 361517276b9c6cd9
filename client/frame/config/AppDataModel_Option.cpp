#include "client/frame/config/AppDataModel_Option.h"

#include "client/frame/config/ApplicationDefines.h"
#include "client/frame/log/WebRequestLogger.h"
#include "engine/platform/Application.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/render/Quality.h"

namespace client {
namespace {

// Options that return 0, false or an empty text until they are set.
constexpr const char* options[] = {
    "FileHelper.isSupportPersistent",
    "option.WFDL.canRequestAbort",
    "option.SetCameraParams.globalEnabled",
    "option.GameEffectMgr.SyncLoad",
    "option.ActorSystem.AttachmentSlotAssetLoader.modelLoaderSyncLoadFlag",
    "option.ActorSystem.AttachmentSlotAssetLoader.meshLoaderSyncLoadFlag",
    "option.ActorSystem.AttachmentSlotAssetLoader.materialLoaderSyncLoadFlag",
    "option.ActorSystem.AttachmentSlotAssetLoader.animatorLoaderSyncLoadFlag",
    "option.UpdateDefines.enableLogKilnWebRequestError",
    "option.Application.backgroundLoadingPriority",
    "option.LuaConst.enableStepCollect",
    "option.NetTCP.sendMethodType",
    "option.NetTCP.maxSendBytesPerTick",
    "option.RawFile.isCheckKeyCRC",
    "option.Lua.dumpStack",
    "option.RendererGroup.safeMode",
    "option.QualitySettings.qualityLevel",
    "option.Application.targetFrameRate",
    "option.QualityOption.enablePlayerShadow",
    "option.QualityOption.enableEntityShadow",
    "option.QualityOption.supportProjectShadow",
    "option.QualityOption.shadowType",
    "option.QualityOption.sceneShaderDetialLevel",
    "option.QualityOption.supportRadialBlur",
    "option.R4O.VegetationSystem.InstancingCommandBuffer.safeMode",
    "option.moveControl.dontSendMove",
    "option.NetWorkService.maxNetPacketHandlePreTick",
    "option.WFDL.maxRetryCount",
    "option.ActorSystem.FLookSetTarget.enableGlobal",
    "option.ApplicationDefines.autoAntiAliasingFromGPU",
    "option.ApplicationDefines.autoAntiAliasingFromGPUValue",
    "runtime.SystemInfo.graphicsDeviceName",
    "option.OptionInterface.forceStreamingMipmapsActive",
    "option.KilnEngine.Debug.isDebugBuild",
};

// Options that take over the current value of their variable when they are registered.
constexpr const char* autoOptions[] = {
    "option.UpdateSystem.ToFileDownloadHandler.constResumeMinSize",
    "option.UpdateSystem.ToFileDownloadHandler.supportDownloadResume",
    "option.UpdateSystem.KilnWebRequestFileDownloader.supportCRC",
    "option.Common.WebRequestLogger.debugSendLog",
    "option.Common.WebRequestLogger.sendLogWithPostRequest",
    "option.Common.WebRequestLogger.dontCheckWebRequestResult",
    "option.Common.WebRequestLogger.dontCheckWebRequestBodyTextResult",
    "option.AssetBundleSystem.AssetBundleRef.assetBundleLoadMemoryBudgetKB",
    "option.AssetBundleSystem.FileIORecord.createFileIORecord",
    "option.AssetBundleSystem.WWWAssetCallbackGroup.logAssebundleLoadError",
    "option.AssetBundleSystem.WWWAssetCallbackGroup.downloadRetryDelay",
    "option.AssetBundleSystem.WWWAssetCallbackGroup.downloadRetryMax",
    "option.AssetBundleSystem.WWWAssetCallbackGroup.removeLocalFileRecordWhenLoadError",
    "option.AssetBundleSystem.WWWAssetCallbackGroup.loadErrorWait",
    "option.AssetBundleSystem.WWWAssetCallbackGroup.alwaysLogLoadError",
    "option.AssetBundleSystem.WWWAssetCallbackGroup.forceAssetBundleLoadFromFileSync",
    "option.AssetBundleSystem.WWWAssetCallbackGroup.waitForFixedRandomTimeSlicesCount",
    "option.AssetBundleSystem.WWWAssetCallbackGroup.waitForFixedRandomTimeSlicesSeconds",
    "option.AssetBundleSystem.WWWAssetCallbackGroup.waitBeforeLoadAssetBundle",
    "option.AssetBundleSystem.Loader.AssetBundleWWWLoader.enableManualErrorLoadHandling",
    "option.CSGUI.CSGUIHUDTextCanvasAuditingMode.auditingMode",
};

std::map<std::string, std::function<void(bool)>>& offers() {
    static std::map<std::string, std::function<void(bool)>> offers;
    return offers;
}

void Register(std::span<const char* const> keys, bool showValues) {
    for (const char* key : keys)
        if (auto found = offers().find(key); found != offers().end()) found->second(showValues);
}

// Offers the options of this folder, and those of the engine, which can't offer options itself.
void OfferForOthers() {
    using Option = AppDataModel_Option;
    Option::Offer("option.Application.backgroundLoadingPriority", Application::backgroundLoadingPriority);
    Option::Offer("option.Application.targetFrameRate", Application::targetFrameRate);
    const std::string defines = "option.ApplicationDefines.";
    Option::Offer(defines + "autoAntiAliasingFromGPU", ApplicationDefines::autoAntiAliasingFromGPU);
    Option::Offer(defines + "autoAntiAliasingFromGPUValue", ApplicationDefines::autoAntiAliasingFromGPUValue);
    Option::Offer<int>("option.QualitySettings.qualityLevel", {.setOptionCallback = Quality::SetLevel});
    Option::Offer<std::string>(
        "runtime.SystemInfo.graphicsDeviceName",
        {.setOptionCallback = [](const std::string&) { throw NotImplemented("not implemented"); },
         .getOptionCallback = [] { return DeviceInfo::graphicsDeviceName; }});
    Option::Offer<bool>("option.KilnEngine.Debug.isDebugBuild",
                        {.getOptionCallback = [] { return Application::isDebugBuild; }});
    const std::string logger = "option.Common.WebRequestLogger.";
    Option::Offer(logger + "debugSendLog", WebRequestLogger::debugSendLog);
    Option::Offer(logger + "sendLogWithPostRequest", WebRequestLogger::sendLogWithPostRequest);
    Option::Offer(logger + "dontCheckWebRequestResult", WebRequestLogger::dontCheckWebRequestResult);
    Option::Offer(logger + "dontCheckWebRequestBodyTextResult", WebRequestLogger::dontCheckWebRequestBodyTextResult);
}

}  // namespace

AppDataModel_Option::Registration& AppDataModel_Option::Place(const std::string& key) {
    auto isKey = [&](const char* each) { return key == each; };
    if (std::none_of(std::begin(options), std::end(options), isKey) &&
        std::none_of(std::begin(autoOptions), std::end(autoOptions), isKey))
        throw KeyNotFound(fmt::format("option \"{}\" isn't in the list of known options", key));
    return offers()[key];
}

void AppDataModel_Option::RegOption() {
    OfferForOthers();
    Register(options, false);
    RegOptionAuto();
}

void AppDataModel_Option::RegOptionAuto() {
    Register(autoOptions, true);
}

}  // namespace client
