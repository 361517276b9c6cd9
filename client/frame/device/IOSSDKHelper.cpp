#include "client/frame/device/IOSSDKHelper.h"

#include "engine/core/Log.h"

namespace client {
namespace {

// Takes the callback by value, since the stored one may be replaced while it runs.
void Tell(IOSSDKHelper::Callback callback, const std::string& text) {
    if (callback) callback(text);
}

}  // namespace

void IOSSDKHelper::ExecuteCmd(const std::string& funName, const std::string&, Callback callback) {
    if (callback) onCmdCallbacks[funName] = std::move(callback);
}

void IOSSDKHelper::HandleCmdCallback(const std::string& funName, const std::string& jsonStr) {
    if (auto entry = onCmdCallbacks.extract(funName)) Tell(std::move(entry.mapped()), jsonStr);
}

void IOSObserver::OnSDKInit(const std::string& text) {
    Tell(IOSSDKHelper::onInitCallback, text);
}
void IOSObserver::OnSDKLogin(const std::string& text) {
    Tell(IOSSDKHelper::onLoginCallback, text);
}
void IOSObserver::OnSDKLogout(const std::string& text) {
    Tell(IOSSDKHelper::onLogoutCallback, text);
}

void IOSObserver::OnCmdCallback(const std::string& text) {
    size_t bar = text.find('|');
    if (bar == text.npos) return LogError("Invalid callback format: {}", text);
    IOSSDKHelper::HandleCmdCallback(text.substr(0, bar), text.substr(bar + 1));
}

}  // namespace client
