// Calls into the platform's native side of the program: the activity and the classes that a build for phones contains.
// A desktop has no such side: every call returns an empty text.
#pragma once

#include "engine/Common.h"

namespace engine {

struct NativeBridge {
    using Arguments = std::vector<std::string>;

    // Calls a static method of a class in the program's native part, such as a Java class on Android.
    static inline std::function<std::string(const std::string& className, const std::string& method, const Arguments&)>
        callStatic = [](const std::string&, const std::string&, const Arguments&) { return std::string(); };
    // Calls a method of the running activity.
    static inline std::function<std::string(const std::string& method, const Arguments&)> callActivity =
        [](const std::string&, const Arguments&) { return std::string(); };
    // Gives the activity a callback object, whose method takes two texts and may be called on any thread.
    using Answer = std::function<void(const std::string& funcName, const std::string& jsonStr)>;
    static inline std::function<void(const std::string& method, const std::string& interfaceName, Answer)> setCallback =
        [](const std::string&, const std::string&, Answer) {};
};

}  // namespace engine
