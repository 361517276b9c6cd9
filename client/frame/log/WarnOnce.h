// Logs a warning only once, though the code may run each frame. Meant for mistakes in content and scripts, such as an
// unknown name.
//
//     if (!found) WarnOnce("no cut-scene is tagged \"{}\"", tag);
#pragma once

#include "engine/core/Log.h"

namespace client {

void WarnOnceOf(std::string text);

template <class... A>
void WarnOnce(fmt::format_string<A...> text, A&&... arguments) {
    WarnOnceOf(fmt::format(text, std::forward<A>(arguments)...));
}

}  // namespace client
