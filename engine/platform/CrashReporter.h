// Reports crashes and unhandled errors. By default nothing is sent anywhere; the program for a platform fills in the
// functions that it supports.
#pragma once

#include "engine/Common.h"

namespace engine {

struct CrashReporter {
    static inline bool debugMode = false;
    static inline int reportLevel = 0;  // a LogType: which log messages are reported in addition to crashes

    static inline std::function<void(const std::string& applicationId)> start = [](const std::string&) {};
    static inline std::function<void()> catchUnhandledErrors = [] {};
    // Sets the information that goes with every report.
    static inline std::function<void(const std::string& channel, const std::string& version)> describe =
        [](const std::string&, const std::string&) {};
};

}  // namespace engine
