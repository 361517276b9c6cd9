// Texts about memory, buffs and attributes that the debug console shows both in its info view and in the output of
// commands.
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
