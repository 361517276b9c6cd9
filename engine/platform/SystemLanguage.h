// Returns the language of the system as its environment states it, such as "zh_CN.UTF-8" or "en_GB.UTF-8"; Chinese if
// the environment states no language.
#pragma once

#include "engine/Common.h"

namespace engine {

inline std::string SystemLanguage() {
    for (const char* name : {"LC_ALL", "LANG"})
        if (const char* language = std::getenv(name); language && *language) return language;
    return "zh";
}

}  // namespace engine
