// Keeps the scripts' callbacks for the iOS platform code, which sends its results as messages to the component
// `IOSObserver`.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Delegate.h"

namespace client {

class IOSSDKHelper {
public:
    using Callback = Delegate<void(const std::string& text)>;

    static inline Callback onInitCallback, onLoginCallback, onLogoutCallback;  // called for every message of their kind
    // by command: called once, with the command's result
    static inline std::unordered_map<std::string, Callback> onCmdCallbacks;

    static void InitSDK(const std::string&, Callback callback) { onInitCallback = std::move(callback); }
    static void Login(const std::string&, Callback callback) { onLoginCallback = std::move(callback); }
    static void Logout(const std::string&) {}
    static void SetLogoutCallBack(Callback callback) { onLogoutCallback = std::move(callback); }
    static void Upload(const std::string&) {}
    static std::optional<std::string> GetiOSVerState() { return std::nullopt; }
    static void SetSdkUserInfo(const std::string&) {}
    static void ExecuteCmd(const std::string& funName, const std::string& json, Callback callback);
    static void HandleCmdCallback(const std::string& funName, const std::string& jsonStr);

    BOOST_DESCRIBE_CLASS(IOSSDKHelper, (),
                         (InitSDK, Login, Logout, SetLogoutCallBack, Upload, GetiOSVerState, SetSdkUserInfo,
                          ExecuteCmd),
                         (), ())
};

class IOSObserver : public Component {
public:
    void OnSDKInit(const std::string& text);
    void OnSDKLogin(const std::string& text);
    void OnSDKLogout(const std::string& text);
    void OnCmdCallback(const std::string& text);  // `text` consists of the command's name, "|" and JSON

    BOOST_DESCRIBE_CLASS(IOSObserver, (Component), (OnSDKInit, OnSDKLogin, OnSDKLogout, OnCmdCallback), (), ())
};

}  // namespace client
