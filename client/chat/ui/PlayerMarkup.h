// What of a player's text counts as rich text: colours, bold, italic, links and emoticons. Other tags show as they were
// typed, for a "<size=1000>" would fill the screen.
//
//     PlayerMarkup::Tame("<b>hi</b> <size=99>")        // "<b>hi</b> ＜size=99＞"
#pragma once

#include "client/Common.h"

namespace client {

struct PlayerMarkup {
    static std::string Tame(std::string_view text);
};

}  // namespace client
