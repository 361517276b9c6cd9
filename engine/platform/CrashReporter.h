// Where crashes and unhandled errors are reported. By itself nothing is sent anywhere; a platform's program fills in
// what it has.
#pragma once

#include "engine/Common.h"

namespace engine {

struct CrashReporter {
    static inline bool debugMode = false;
    static inline int reportLevel = 0;  // of log messages that are reported too: a LogType

    static inline std::function<void(const std::string& applicationId)> start = [](const std::string&) {};
    static inline std::function<void()> catchUnhandledErrors = [] {};
    // What goes with every report.
    static inline std::function<void(const std::string& channel, const std::string& version)> describe =
        [](const std::string&, const std::string&) {};
};

}  // namespace engine
