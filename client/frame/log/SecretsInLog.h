// What may not stand in a log: of the configuration the keys of packaged files and services, of web requests what
// follows the address.
#pragma once

#include "client/Common.h"

namespace client {

inline std::string_view Loggable(std::string_view key, std::string_view value) {
    constexpr std::string_view secrets[] = {"abmd5Posfix", "voice.appKey", "debug.serverKey"};
    const bool isSecret = std::find(std::begin(secrets), std::end(secrets), key) != std::end(secrets);
    return isSecret && !value.empty() ? "***" : value;
}

// Log lines show neither queries nor forms nor bodies: they carry accounts and passwords.
inline std::string_view WithoutQuery(std::string_view url) {
    return url.substr(0, url.find('?'));
}

}  // namespace client
