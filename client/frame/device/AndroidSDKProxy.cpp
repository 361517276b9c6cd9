#include "client/frame/device/AndroidSDKProxy.h"

#include "client/frame/config/ApplicationDefines.h"
#include "engine/core/Log.h"
#include "engine/platform/NativeBridge.h"

namespace client {

bool AndroidSDKProxy::CheckEnabled() {
    if (!ApplicationDefines::enableAndroidPlinthProxy) LogError("AndroidSDKProxy is disabled");
    return ApplicationDefines::enableAndroidPlinthProxy;
}

AndroidSDKProxy& AndroidSDKProxy::Insance() {
    if (!_instance) _instance.reset(new AndroidSDKProxy);
    return *_instance;
}

AndroidSDKProxy::AndroidSDKProxy() {
    if (!CheckEnabled()) return;
    LogInfo("初始化AndroidSDKProxy");
    NativeBridge::setCallback("SetProxy", ApplicationDefines::androidPlinthProxy,
                              [answers = answers_](const std::string& funcName, const std::string& jsonStr) {
                                  answers->Add(funcName, jsonStr);
                              });
    LogInfo("初始化AndroidSDKProxy 完成");
}

void AndroidSDKProxy::SetCallbacks(SDKAnswers::Callback callback) {
    if (CheckEnabled()) Insance().answers_->SetCallback(std::move(callback));
}

void AndroidSDKProxy::ExecCmd(const std::string& funcName, const std::string& jsonStr) {
    if (!CheckEnabled()) return;
    Insance();  // registers the callback with the activity
    NativeBridge::callActivity("ExecCmd", {funcName, jsonStr});
}

std::string AndroidSDKProxy::ExecCmdNow(const std::string& funcName, const std::string& jsonStr) {
    Insance();
    return NativeBridge::callActivity("ExecCmdNow", {funcName, jsonStr});
}

std::string AndroidSDKProxy::Invoke(const std::string& funcName, const std::string& args) {
    if (!CheckEnabled()) return "";
    return NativeBridge::callStatic(ApplicationDefines::androidAPI, "Invoke", {funcName, args});
}

void AndroidSDKProxy::HideCustomSplash() {
    LogInfo("关闭闪屏");
    ExecCmd("HideCustomSplash", "");
}

}  // namespace client
