// What patching and loading ask of the application around them. The application sets these at start-up; the defaults
// are a program without configuration whose version file lives in memory.
#pragma once

#include "client/Common.h"
#include "engine/core/Log.h"
#include "engine/text/Text.h"

namespace client {

struct AssetHost {
    // The text under a key of the application configuration.
    static inline std::function<std::optional<std::string>(const std::string& key)> config;
    template <class T>
    static T Config(const std::string& key, T otherwise);

    // The version file.
    static inline std::map<std::string, int> versions;
    static inline std::function<int(const std::string& key, int otherwise)> getVersion =
        [](const std::string& key, int otherwise) { return versions.contains(key) ? versions[key] : otherwise; };
    static inline std::function<void(const std::string& key, int value)> setVersion =
        [](const std::string& key, int value) { versions[key] = value; };

    static inline std::function<void(const std::string& message, const std::string& stack, LogType type)> showErrorBox =
        [](const std::string& message, const std::string&, LogType) { LogError("{}", message); };
    static inline std::function<void(const std::string& text, LogType type, float seconds)> showToast =
        [](const std::string& text, LogType type, float) { Log::Write(type, text); };
    // The steps 1 to 4 of bringing up the bundles, for the loading screen.
    static inline std::function<void(int step)> showBundleStep = [](int) {};
};

template <class T>
T AssetHost::Config(const std::string& key, T otherwise) {
    std::optional<std::string> text = config ? config(key) : std::nullopt;
    if (!text) return otherwise;
    if constexpr (std::is_same_v<T, std::string>)
        return *text;
    else if constexpr (std::is_same_v<T, bool>)
        return ParseBool(*text).value_or(otherwise);
    else
        return ParseNumber<T>(*text).value_or(otherwise);
}

}  // namespace client
