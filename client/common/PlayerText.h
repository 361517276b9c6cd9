// What other players write: their names and those of their pets and guilds, titles, what they say. Taken as it comes,
// it could hold tags that cover the view, and line ends with which it looks like somebody else's line.
//
//     PlayerText::Plain("<size=600>Bob\n[Anna]: I give up")       // "＜size=600＞Bob [Anna]: I give up"
//
// Speech may hold emoticons and links: ui/text/PlayerMarkup.h.
#pragma once

#include "client/Common.h"

namespace client {

struct PlayerText {
    static std::string Plain(std::string_view text);
    static std::string OnOneLine(std::string_view text);  // with its tags
};

}  // namespace client
