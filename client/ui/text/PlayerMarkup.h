// Restricts the rich text in messages of players to bold, italic, links and emoticons. Other tags are shown as they
// were typed, because a "<size=1000>" would fill the screen. Colours and line breaks are removed, because they could be
// used to forge lines of other players.
//
//     PlayerMarkup::Tame("<b>hi</b> <size=99>")        // "<b>hi</b> ＜size=99>"
//     PlayerMarkup::Plain("<b>hi</b> <size=99>")       // "hi ＜size=99>"
//
// Plain is for speech bubbles: only emoticons remain, and links are reduced to their names, since nobody can click them
// there. Names, guilds and titles may contain no tags at all; see common/PlayerText.h.
#pragma once

#include "client/Common.h"

namespace client {

struct PlayerMarkup {
    static std::string Tame(std::string_view text);
    static std::string Plain(std::string_view text);
};

}  // namespace client
