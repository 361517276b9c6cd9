// Small string helpers.
#pragma once

#include "client/Common.h"

namespace client {

class StringTools {
public:
    // Returns the first match of the regular expression, or empty if there is no match or the match is empty.
    static std::optional<std::string> GetFirstMatch(const std::string& str, const std::string& regexStr);
};

namespace Helpers {

class UIHelper {
public:
    // The display width of a text: Chinese characters count as 2, all others as 1.
    static int GetStrShowLength(const std::string& str);
};

}  // namespace Helpers
}  // namespace client
