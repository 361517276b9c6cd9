#include "client/frame/device/PhoneNativeHelper.h"

#include "engine/core/Log.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/platform/NativeBridge.h"
#include "engine/platform/Platform.h"
#include "engine/text/Text.h"

namespace client {

int64_t PhoneNativeHelperBase::GetRAMTotalSpace() {
    return DeviceInfo::systemMemorySize;
}
std::string PhoneNativeHelperBase::GetIMEI() {
    LogWarning("the device's identifier is being read");
    return DeviceInfo::uniqueIdentifier;
}
void PhoneNativeHelperBase::SetBrightness(float brightness) {
    DeviceInfo::brightness = brightness;
}
float PhoneNativeHelperBase::GetBrightness() {
    return DeviceInfo::brightness;
}
float PhoneNativeHelperBase::GetBatteryLevel() {
    return DeviceInfo::batteryLevel;
}
int PhoneNativeHelperBase::GetBatteryStatus() {
    return int(DeviceInfo::batteryStatus);
}
int PhoneNativeHelperBase::GetProcessorFrequency() {
    return DeviceInfo::processorFrequency;
}
std::string PhoneNativeHelperBase::GetDeviceModel() {
    return DeviceInfo::model;
}
std::string PhoneNativeHelperBase::GetOperatingSystem() {
    return DeviceInfo::operatingSystem;
}
bool PhoneNativeHelperBase::CheckNetworkIsEnable() {
    return DeviceInfo::reachability != NetworkReachability::NotReachable;
}
void PhoneNativeHelperBase::SetStrToClipboard(const std::string& val) {
    DeviceInfo::SetClipboard(val);
}

std::string PhoneNativeHelperAndroid::Ask(const char* method) {
    return NativeBridge::callStatic(jc1Name, method, {});
}
int64_t PhoneNativeHelperAndroid::AskNumber(const char* method) {
    return ParseNumber<int64_t>(Ask(method)).value_or(0);
}

IPhoneNative& PhoneNativeHelperManager::Instance() {
    static const std::unique_ptr<IPhoneNative> instance = []() -> std::unique_ptr<IPhoneNative> {
        if (Platform::kind == PlatformKind::Android) return std::make_unique<PhoneNativeHelperAndroid>();
        return std::make_unique<PhoneNativeHelperDefault>();
    }();
    return *instance;
}

}  // namespace client
