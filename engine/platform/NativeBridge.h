// Calls into the platform's own side of the program: the activity and the classes that a phone's build brings along. On
// a desktop there is none, and every call answers an empty text.
#pragma once

#include "engine/Common.h"

namespace engine {

struct NativeBridge {
    using Arguments = std::vector<std::string>;

    // A static method of a class.
    static inline std::function<std::string(const std::string& className, const std::string& method, const Arguments&)>
        callStatic = [](const std::string&, const std::string&, const Arguments&) { return std::string(); };
    // A method of the running activity.
    static inline std::function<std::string(const std::string& method, const Arguments&)> callActivity =
        [](const std::string&, const Arguments&) { return std::string(); };
    // Gives the activity an object to answer to: its method gets two texts, on any thread.
    using Answer = std::function<void(const std::string& funcName, const std::string& jsonStr)>;
    static inline std::function<void(const std::string& method, const std::string& interfaceName, Answer)> setCallback =
        [](const std::string&, const std::string&, Answer) {};
};

}  // namespace engine
