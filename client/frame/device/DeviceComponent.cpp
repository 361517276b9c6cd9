#include "client/frame/device/DeviceComponent.h"

#include "client/frame/MsgDispatcher.h"
#include "client/frame/device/AndroidSDKProxy.h"
#include "client/frame/device/PCSDKProxy.h"
#include "engine/core/Time.h"
#include "engine/platform/Platform.h"

namespace client {

void DeviceComponent::Start() {
    leftOrientation = DeviceInfo::orientation;
    if (Platform::kind == PlatformKind::WindowsPlayer) {
        LogInfo("DeviceComponent Windows 启用");
        sdkProxy = &PCSDKProxy::Instance();
    } else if (Platform::kind == PlatformKind::Android) {
        LogInfo("DeviceComponent 启用");
        sdkProxy = &AndroidSDKProxy::Insance();
    }
}

void DeviceComponent::Update() {
    if (DeviceInfo::orientation != leftOrientation) {
        leftOrientation = DeviceInfo::orientation;
        LogInfo("屏幕旋转，当前朝向：{}", boost::describe::enum_to_string(leftOrientation, "?"));
        MsgDispatcher::SendMessage(GlobalEventType::FIT_SCREEN_FOR_WINDOW);
        LogInfo("屏幕旋转结束");
    }
    if (Time::realTime() >= nextNetworkCheck_) {
        nextNetworkCheck_ = Time::realTime() + DeviceInfo::secondsBetweenLooks;
        DeviceInfo::DetectChanges();
    }
    if (sdkProxy) sdkProxy->Update();
}

void DeviceComponent::OnApplicationQuit() {
    if (sdkProxy) sdkProxy->OnApplicationQuit();
}

void HideCustomSplash::Awake() {
    if (Platform::kind == PlatformKind::Android) AndroidSDKProxy::Insance().HideCustomSplash();
}

}  // namespace client
