// A name that leads nowhere is a slip of whoever wrote the content or script. He reads of it once, though it may be asked
// for in each frame.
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
