// The interface to the platform's crash-reporting service.
//
//     TencentBugly::Instance().SetAppVersion("12.build25031801");
#pragma once

#include "client/Common.h"

namespace client {

class IBugly {
public:
    virtual ~IBugly() = default;
    virtual void SetChannel(const std::string&) {}
    virtual void SetAppVersion(const std::string&) {}
    virtual void SetPackage(const std::string&) {}
    // Crash on purpose, to test that reports arrive.
    virtual void ANRCrash() {}
    virtual void JavaCrash() {}
    virtual void NativeCrash() {}
};

class BuglyForDefault : public IBugly {};

class BuglyForAndroid : public IBugly {
public:
    explicit BuglyForAndroid(std::string className);
    void SetChannel(const std::string& channel) override;
    void SetAppVersion(const std::string& appVersion) override;
    void SetPackage(const std::string& package) override;
    void ANRCrash() override;
    void JavaCrash() override;
    void NativeCrash() override;

private:
    std::string _jc;
};

class BuglyForIOS : public IBugly {
public:
    // The service's identifier for this application. It is set by the build and can be overridden by the configuration.
    static inline std::string BuglyAppID;
    BuglyForIOS();
    void SetAppVersion(const std::string& appVersion) override;

private:
    std::string channel;
};

class TencentBugly {
public:
    // Returns the implementation for the running platform.
    static IBugly& Instance();
    static void InitCrashReport(int version);
};

}  // namespace client
