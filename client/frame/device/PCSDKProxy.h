// The counterpart of `AndroidSDKProxy` on the desktop: commands are only logged, device messages are passed to the
// scripts.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/device/SDKProxy.h"
#include "engine/core/Log.h"

namespace client {

class PCSDKProxy : public Singleton<PCSDKProxy>, public ISDKProxy {
public:
    static void SetCallbacks(SDKAnswers::Callback callback) { Instance().answers_.SetCallback(std::move(callback)); }
    static void OnDeviceMessage(const std::string& func, const std::string& json) {
        Instance().answers_.Add(func, json);
    }
    static void ExecCmd(const std::string& funcName, const std::string&) {
        LogInfo("PCPlatformSDK ExecCmd  {}", funcName);
    }
    static void Initialize() {}

    void Update() override { answers_.DeliverOne(); }
    void OnApplicationQuit() override { LogInfo("PCSDKProxy OnApplicationQuit"); }

    using LivesForever = void;
    BOOST_DESCRIBE_CLASS(PCSDKProxy, (), (SetCallbacks, OnDeviceMessage, ExecCmd, Initialize, Update), (), ())

private:
    SDKAnswers answers_;
};

}  // namespace client
