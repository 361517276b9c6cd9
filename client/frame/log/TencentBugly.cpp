// Starts crash reporting on phones, with the version of the program, unless `openBugly` is false in the configuration.
#include "client/frame/log/TencentBugly.h"

#include "client/frame/config/AppCheckSystem.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/ApplicationDefines.h"
#include "engine/core/Log.h"
#include "engine/platform/CrashReporter.h"
#include "engine/platform/NativeBridge.h"
#include "engine/platform/Platform.h"

namespace client {

void TencentBugly::InitCrashReport(int version) {
    if (AppCheckSystem::isCheck) return;
    if (!AppDataModel::AppConfig_GetBool("openBugly", true)) {
        LogInfo("crash reporting is off");
        return;
    }
    LogInfo("crash reporting is on");
    std::string text = fmt::format("{}.build{}", version, AppDataModel::API_LEVEL_NUM);
    LogInfo("{}", text);
    Instance().SetAppVersion(text);
}

BuglyForAndroid::BuglyForAndroid(std::string className) : _jc(std::move(className)) {
    CrashReporter::catchUnhandledErrors();
}

void BuglyForAndroid::SetChannel(const std::string& channel) {
    NativeBridge::callStatic(_jc, "SetChannel", {channel});
}
void BuglyForAndroid::SetAppVersion(const std::string& appVersion) {
    NativeBridge::callStatic(_jc, "SetVersion", {appVersion});
}
void BuglyForAndroid::SetPackage(const std::string& package) {
    NativeBridge::callStatic(_jc, "SetPackage", {package});
}
void BuglyForAndroid::ANRCrash() {
    NativeBridge::callStatic(_jc, "testANRCrash", {});
}
void BuglyForAndroid::JavaCrash() {
    NativeBridge::callStatic(_jc, "testJavaCrash", {});
}
void BuglyForAndroid::NativeCrash() {
    std::abort();
}

BuglyForIOS::BuglyForIOS() {
    std::string id = AppDataModel::AppConfig_GetString("buglyappid", BuglyAppID).value_or("");
    if (!id.empty()) CrashReporter::start(id);
    channel = AppDataModel::AppConfig_GetString("buglychannel").value_or("");
    CrashReporter::reportLevel = int(LogType::Error);
    CrashReporter::catchUnhandledErrors();
}

void BuglyForIOS::SetAppVersion(const std::string& appVersion) {
    CrashReporter::describe(channel, appVersion);
}

IBugly& TencentBugly::Instance() {
    static const std::unique_ptr<IBugly> instance = []() -> std::unique_ptr<IBugly> {
        switch (Platform::kind) {
            case PlatformKind::Android:
                return std::make_unique<BuglyForAndroid>(ApplicationDefines::androidTencentBugly);
            case PlatformKind::IPhonePlayer:
                return std::make_unique<BuglyForIOS>();
            default:
                return std::make_unique<BuglyForDefault>();
        }
    }();
    return *instance;
}

}  // namespace client
