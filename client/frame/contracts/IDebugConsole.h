// The developers' console, for those below it. Without one nothing happens.
//
//     IDebugConsole::SetLogView([wolf] { return wolf ? wolf->Describe() : ""; });
#pragma once

#include "client/Common.h"

namespace client {

struct IDebugConsole {
    // Shows a text that is asked for anew whenever the view is refreshed.
    static inline std::function<void(std::function<std::string()> content)> SetLogView =
        [](std::function<std::string()>) {};
};

}  // namespace client
