// Texts used by both the info view and the commands.
#pragma once

#include "client/Common.h"

namespace client {

class Creature;
class IPhoneNative;
class NetAttributeBase;

std::vector<std::string> MemoryLinesOf(IPhoneNative& phone);
std::vector<std::string> BuffLinesOf(const Creature& creature);
// Returns attribute ids with their values, in the order in which they were received.
std::vector<std::pair<int32_t, std::string>> ValuesOf(const NetAttributeBase& attributes);

inline const char* TrueOrFalse(bool value) {
    return value ? "True" : "False";
}

}  // namespace client
