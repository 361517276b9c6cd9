// What of a player's speech counts as rich text: bold, italic, links and emoticons. Other tags show as they were typed,
// for a "<size=1000>" would fill the screen. Colours and line ends go, for with them one could forge others' lines.
//
//     PlayerMarkup::Tame("<b>hi</b> <size=99>")        // "<b>hi</b> ＜size=99>"
//     PlayerMarkup::Plain("<b>hi</b> <size=99>")       // "hi ＜size=99>"
//
// Over heads it is plain text with emoticons, since nobody can click there: links show their names.
// Names, guilds and titles hold no tags at all: common/PlayerText.h.
#pragma once

#include "client/Common.h"

namespace client {

struct PlayerMarkup {
    static std::string Tame(std::string_view text);
    static std::string Plain(std::string_view text);
};

}  // namespace client
