// Settings for logging single events to a game's log server. Scripts and templates store them here; a game has to bring
// the code that sends the log.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class LogPointInternal : public Component {
public:
    int maxLogLength = 255;
    std::string logCenterServerUrl, logLocalServerUrl, postField;
    bool sendWithGet = true, enableNetworkLog = true;
    int logPerFrame = 1;
    bool enableFileLog = true;
    int lastResponseCode = 0;
    std::string lastSendedLogMessage;
    std::string logFilePath = "logPointInternal.txt";
    int logFilePerHours = 6;
    bool logAssetbundleFile = true, logBinaryFile = true;
    std::vector<std::string> skipTagLogs;
    int logCount = 0;

    static LogPointInternal* Instance() { return instance_.get(); }

    void Awake() override {
        instance_ = this;
        if (logFilePath.empty()) enableFileLog = false;
    }
    BOOST_DESCRIBE_CLASS(LogPointInternal, (Component),
                         (maxLogLength, logCenterServerUrl, logLocalServerUrl, postField, sendWithGet, enableNetworkLog,
                          logPerFrame, enableFileLog, lastResponseCode, lastSendedLogMessage, logFilePath,
                          logFilePerHours, logAssetbundleFile, logBinaryFile, skipTagLogs, logCount, Instance),
                         (), ())

private:
    static inline Ref<LogPointInternal> instance_;
};

}  // namespace client
