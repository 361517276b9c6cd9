/*
 * Searches text with cached regular expressions and estimates how wide a text is shown.
 */
#include "client/common/StringTools.h"

#include "engine/text/Regex.h"
#include "engine/text/Unicode.h"

namespace client {

std::optional<std::string> StringTools::GetFirstMatch(const std::string& str, const std::string& regexStr) {
    auto match = Regex::Cached(regexStr)->Search(str);
    if (!match || match->groups[0].empty()) return std::nullopt;
    return match->groups[0];
}

int Helpers::UIHelper::GetStrShowLength(const std::string& str) {
    int width = 0;
    // The width is summed over UTF-16 units: "a中" gives 1 + 2 = 3.
    for (char16_t unit : ToUtf16(str)) width += unit > 0x4E00 && unit < 0x9FBB ? 2 : 1;
    return width;
}

}  // namespace client
