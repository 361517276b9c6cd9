#include "client/frame/log/WarnOnce.h"

namespace client {

void WarnOnceOf(std::string text) {
    // number of different warnings after which no more are logged; limits the memory if texts contain generated names
    constexpr size_t enough = 1000;
    static std::unordered_set<std::string> told;
    if (told.size() < enough && told.insert(text).second) engine::LogWarning("{}", text);
}

}  // namespace client
