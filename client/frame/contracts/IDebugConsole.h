// The developers' console, for lower layers. Does nothing if there is no console.
//
//     IDebugConsole::SetLogView([wolf] { return wolf ? wolf->Describe() : ""; });
#pragma once

#include "client/Common.h"

namespace client {

struct IDebugConsole {
    // Shows a text. `content` is called whenever the view is refreshed.
    static inline std::function<void(std::function<std::string()> content)> SetLogView =
        [](std::function<std::string()>) {};
};

}  // namespace client
