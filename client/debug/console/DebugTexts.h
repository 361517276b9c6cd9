// Lines that both the info view and the commands show.
#pragma once

#include "client/Common.h"

namespace client {

class Creature;
class IPhoneNative;

std::vector<std::string> MemoryLinesOf(IPhoneNative& phone);
std::vector<std::string> BuffLinesOf(const Creature& creature);

inline const char* TrueOrFalse(bool value) {
    return value ? "True" : "False";
}

}  // namespace client
