// Which language the machine speaks, as its environment tells: "zh_CN.UTF-8", "en_GB.UTF-8". Chinese when it tells
// none.
#pragma once

#include "engine/Common.h"

namespace engine {

inline std::string SystemLanguage() {
    for (const char* name : {"LC_ALL", "LANG"})
        if (const char* language = std::getenv(name); language && *language) return language;
    return "zh";
}

}  // namespace engine
