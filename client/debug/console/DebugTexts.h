// Lines that both the info view and the commands show.
#pragma once

#include "client/Common.h"

namespace client {

class Creature;
class IPhoneNative;
class NetAttributeBase;

std::vector<std::string> MemoryLinesOf(IPhoneNative& phone);
std::vector<std::string> BuffLinesOf(const Creature& creature);
// By id, in the order in which they came.
std::vector<std::pair<int32_t, std::string>> ValuesOf(const NetAttributeBase& attributes);

inline const char* TrueOrFalse(bool value) {
    return value ? "True" : "False";
}

}  // namespace client
