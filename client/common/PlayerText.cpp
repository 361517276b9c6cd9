#include "client/common/PlayerText.h"

#include "engine/text/Text.h"

namespace client {

std::string PlayerText::OnOneLine(std::string_view text) {
    std::string line = ReplaceAll(text, "\r\n", " ");
    const auto replace = [&](std::initializer_list<const char*> all, std::string_view with) {
        for (const char* each : all)
            if (line.find(each) != line.npos) line = ReplaceAll(line, each, with);
    };
    replace({"\n", "\r", "\v", "\f", "\xC2\x85"}, " ");
    // The others begin with the same byte. Most texts don't contain it, so that a single search is enough.
    if (line.find('\xE2') == line.npos) return line;
    replace({"\u2028", "\u2029"}, " ");
    // Where such a mark lacks its counterpart, Hebrew in a name could turn around the text that follows.
    replace({"\u2066", "\u2067", "\u2068", "\u2069"}, "");
    return line;
}

std::string PlayerText::Plain(std::string_view text) {
    return ReplaceAll(ReplaceAll(OnOneLine(text), "<", "＜"), ">", "＞");
}

}  // namespace client
