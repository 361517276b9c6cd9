// Lets scripts call account and service functions of the Android activity.
//
//     AndroidSDKProxy::SetCallbacks([](const std::string& funcName, const std::string& json) { ... });
//     AndroidSDKProxy::ExecCmd("Login", "{}");                  // the result goes to the callback
//
// Disabled if `ApplicationDefines::enableAndroidPlinthProxy` is false.
#pragma once

#include "client/frame/device/SDKProxy.h"

namespace client {

class AndroidSDKProxy : public ISDKProxy {
public:
    static AndroidSDKProxy& Insance();
    static void Release() { _instance.reset(); }

    static void SetCallbacks(SDKAnswers::Callback callback);
    static void ExecCmd(const std::string& funcName, const std::string& jsonStr);
    static std::string ExecCmdNow(const std::string& funcName, const std::string& jsonStr);
    static std::string Invoke(const std::string& funcName, const std::string& args);
    void HideCustomSplash();

    void Update() override { answers_->DeliverOne(); }
    void OnApplicationQuit() override {}

    using LivesForever = void;
    BOOST_DESCRIBE_CLASS(AndroidSDKProxy, (),
                         (SetCallbacks, ExecCmd, ExecCmdNow, Invoke, HideCustomSplash, Update, OnApplicationQuit), (),
                         ())

private:
    AndroidSDKProxy();
    static bool CheckEnabled();

    static inline std::unique_ptr<AndroidSDKProxy> _instance;
    // shared with the callback that the platform holds
    std::shared_ptr<SDKAnswers> answers_ = std::make_shared<SDKAnswers>();
};

}  // namespace client
