// Short messages to the player on the screen. The module that shows them sets these functions; before that they do
// nothing.
//
//     PlayerNotices::SendPlayerWarning(Language::Get("teleport_error_level").value_or(""));
#pragma once

#include "client/Common.h"

namespace client {

struct PlayerNotices {
    static inline std::function<void(const std::string& message)> SendPlayerNotify = [](const std::string&) {},
                                                                  SendPlayerWarning = [](const std::string&) {};
};

}  // namespace client
