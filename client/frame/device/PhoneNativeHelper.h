// Information about the device, such as memory and battery, and functions such as the clipboard. Scripts use it, too.
//
//     int64_t free = PhoneNativeHelperManager::Instance().GetRAMFreeSpace();     // bytes; 0 if unknown
#pragma once

#include "client/Common.h"

namespace client {

class IPhoneNative {
public:
    virtual ~IPhoneNative() = default;
    virtual int64_t GetROMTotalSpace() = 0;
    virtual int64_t GetROMFreeSpace() = 0;
    virtual int64_t GetRAMTotalSpace() = 0;
    virtual int64_t GetRAMFreeSpace() = 0;
    virtual std::string GetIMEI() = 0;
    virtual std::string GetCPUTemp() = 0;
    virtual std::string GetIdfa() = 0;
    virtual void SetBrightness(float brightness) = 0;
    virtual float GetBrightness() = 0;
    virtual float GetBatteryLevel() = 0;
    virtual int GetBatteryStatus() = 0;
    virtual int GetProcessorFrequency() = 0;
    virtual std::string GetDeviceModel() = 0;
    virtual std::string GetOperatingSystem() = 0;
    virtual std::string GetAddress(const std::string& ip, const std::string& port) = 0;
    virtual bool CheckNetworkIsEnable() = 0;
    virtual void SaveToPhotoAlbum(const std::string& imagePath) = 0;
    virtual void SetStrToClipboard(const std::string& val) = 0;

    using LivesForever = void;
    BOOST_DESCRIBE_CLASS(IPhoneNative, (),
                         (GetROMTotalSpace, GetROMFreeSpace, GetRAMTotalSpace, GetRAMFreeSpace, GetIMEI, GetCPUTemp,
                          GetIdfa, SetBrightness, GetBrightness, GetBatteryLevel, GetBatteryStatus,
                          GetProcessorFrequency, GetDeviceModel, GetOperatingSystem, GetAddress, CheckNetworkIsEnable,
                          SaveToPhotoAlbum, SetStrToClipboard),
                         (), ())
};

// Implements those functions for which the engine itself has the information.
class PhoneNativeHelperBase : public IPhoneNative {
public:
    int64_t GetROMTotalSpace() override { return 0; }
    int64_t GetROMFreeSpace() override { return 0; }
    int64_t GetRAMTotalSpace() override;  // megabytes
    int64_t GetRAMFreeSpace() override { return 0; }
    std::string GetIMEI() override;
    std::string GetCPUTemp() override { return "-1"; }
    std::string GetIdfa() override { return ""; }
    void SetBrightness(float brightness) override;
    float GetBrightness() override;
    float GetBatteryLevel() override;
    int GetBatteryStatus() override;
    int GetProcessorFrequency() override;
    std::string GetDeviceModel() override;
    std::string GetOperatingSystem() override;
    std::string GetAddress(const std::string& ip, const std::string&) override { return ip; }
    bool CheckNetworkIsEnable() override;
    void SaveToPhotoAlbum(const std::string&) override {}
    void SetStrToClipboard(const std::string& val) override;
};

class PhoneNativeHelperDefault : public PhoneNativeHelperBase {};

// Calls the program's Java class on the phone.
class PhoneNativeHelperAndroid : public PhoneNativeHelperBase {
public:
    static inline const std::string jc1Name = "com.lumora.qz.Tools";
    int64_t GetROMTotalSpace() override { return AskNumber("GetROMTotalSpace"); }
    int64_t GetROMFreeSpace() override { return AskNumber("GetROMFreeSpace"); }
    int64_t GetRAMTotalSpace() override { return AskNumber("GetRAMTotalSpace"); }
    int64_t GetRAMFreeSpace() override { return AskNumber("GetRAMFreeSpace"); }
    std::string GetIMEI() override { return Ask("GetIMEI"); }
    std::string GetCPUTemp() override { return Ask("GetBatteryTemp"); }

private:
    static std::string Ask(const char* method);
    static int64_t AskNumber(const char* method);
};

class PhoneNativeHelperManager {
public:
    // Returns the implementation for the running platform.
    static IPhoneNative& Instance();
    BOOST_DESCRIBE_CLASS(PhoneNativeHelperManager, (), (), (), ())
};

}  // namespace client
