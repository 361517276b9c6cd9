// Replaces configuration values that mustn't be logged, such as keys of packaged files and services.
#pragma once

#include "client/Common.h"

namespace client {

inline std::string_view Loggable(std::string_view key, std::string_view value) {
    constexpr std::string_view secrets[] = {"abmd5Posfix", "voice.appKey", "debug.serverKey"};
    const bool isSecret = std::find(std::begin(secrets), std::end(secrets), key) != std::end(secrets);
    return isSecret && !value.empty() ? "***" : value;
}

}  // namespace client
