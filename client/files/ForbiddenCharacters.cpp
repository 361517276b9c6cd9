// Which characters the name of a bundle must not have: they break its address, and it never reaches the players.
#include "client/files/FileHelper.h"

namespace client {

const std::array<std::string_view, 10> PathHelper::urlInValidChars = {"+", "#", " ", "?",  "&",
                                                                      "=", "(", ")", "（", "）"};

bool PathHelper::CheckAssetBundlePathValid(std::string_view path) {
    return std::none_of(urlInValidChars.begin(), urlInValidChars.end(),
                        [&](std::string_view bad) { return path.find(bad) != path.npos; });
}

}  // namespace client
