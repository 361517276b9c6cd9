// Passes results of the platform's services to the scripts, and sends an event when the screen is rotated.
#pragma once

#include "client/frame/device/SDKProxy.h"
#include "engine/core/Component.h"
#include "engine/platform/DeviceInfo.h"

namespace client {

class DeviceComponent : public Component {
public:
    void Start() override;
    void Update() override;
    void OnApplicationQuit() override;
    BOOST_DESCRIBE_CLASS(DeviceComponent, (Component), (), (), ())

private:
    ISDKProxy* sdkProxy = nullptr;  // lives as long as the process
    ScreenOrientation leftOrientation{};
    double nextNetworkCheck_ = 0;
};

// Hides the phone's splash screen on `Awake`.
class HideCustomSplash : public Component {
public:
    void Awake() override;
    BOOST_DESCRIBE_CLASS(HideCustomSplash, (Component), (), (), ())
};

}  // namespace client
