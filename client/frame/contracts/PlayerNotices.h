// Short words to the player across the screen. Who shows them sets these; until then nobody reads them.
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
