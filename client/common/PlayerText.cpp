#include "client/common/PlayerText.h"

#include "engine/text/Text.h"

namespace client {

std::string PlayerText::OnOneLine(std::string_view text) {
    std::string line = ReplaceAll(text, "\r\n", " ");
    for (const char* lineEnd : {"\n", "\r", "\v", "\f", "\xC2\x85", "\u2028", "\u2029"})
        if (line.find(lineEnd) != line.npos) line = ReplaceAll(line, lineEnd, " ");
    // Where such a mark lacks its counterpart, Hebrew in a name could turn around the text that follows.
    for (const char* mark : {"\u2066", "\u2067", "\u2068", "\u2069"})
        if (line.find(mark) != line.npos) line = ReplaceAll(line, mark, "");
    return line;
}

std::string PlayerText::Plain(std::string_view text) {
    return ReplaceAll(ReplaceAll(OnOneLine(text), "<", "＜"), ">", "＞");
}

}  // namespace client
