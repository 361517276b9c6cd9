// Small questions asked of texts.
#pragma once

#include "client/Common.h"

namespace client {

class StringTools {
public:
    // The first match of the regular expression; none when there is none or it is empty.
    static std::optional<std::string> GetFirstMatch(const std::string& str, const std::string& regexStr);
};

namespace Helpers {

class UIHelper {
public:
    // How wide a text looks: Chinese characters count 2, all others 1.
    static int GetStrShowLength(const std::string& str);
};

}  // namespace Helpers
}  // namespace client
