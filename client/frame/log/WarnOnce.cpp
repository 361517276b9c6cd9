#include "client/frame/log/WarnOnce.h"

namespace client {

void WarnOnceOf(std::string text) {
    constexpr size_t enough = 1000;  // limits the memory if names are generated
    static std::unordered_set<std::string> told;
    if (told.size() < enough && told.insert(text).second) engine::LogWarning("{}", text);
}

}  // namespace client
