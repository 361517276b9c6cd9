// The scripts' way to the account and service functions of the Android activity.
//
//     AndroidSDKProxy::SetCallbacks([](const std::string& funcName, const std::string& json) { ... });
//     AndroidSDKProxy::ExecCmd("Login", "{}");                  // its answer comes to the callback
//
// `ApplicationDefines::enableAndroidPlinthProxy` turns it off.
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
    std::shared_ptr<SDKAnswers> answers_ = std::make_shared<SDKAnswers>();  // the platform's side holds it too
};

}  // namespace client
