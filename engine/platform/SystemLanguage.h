// Returns the language that the player's environment asks programs to speak, such as "zh_CN.UTF-8" or "en_GB.UTF-8";
// English if it asks for none. Scripts call it, too. For other conventions, `category` names their variable:
// "LC_NUMERIC" for numbers.
#pragma once

#include "engine/Common.h"

namespace engine {

inline std::string SystemLanguage(const char* category = "LC_MESSAGES") {
    for (const char* name : {"LC_ALL", category, "LANG"})
        if (const char* language = std::getenv(name); language && *language) return language;
    return "en";
}

}  // namespace engine
