// Text written by other players: chat, titles, and the names of players, pets and guilds. Unfiltered, it could contain
// tags that cover the screen, or line breaks that fake another player's line.
//
//     PlayerText::Plain("<size=600>Bob\n[Anna]: I give up")       // "＜size=600＞Bob [Anna]: I give up"
//
// For chat, which may contain emoticons and links, use ui/text/PlayerMarkup.h.
#pragma once

#include "client/Common.h"

namespace client {

struct PlayerText {
    static std::string Plain(std::string_view text);
    // Replaces line breaks by spaces, and removes marks that would isolate a part of the line. Keeps tags.
    static std::string OnOneLine(std::string_view text);
};

}  // namespace client
