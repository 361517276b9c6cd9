// Bytes as values and as views, and conversions between bytes and text.
#pragma once

#include "engine/Common.h"

namespace engine {

using Bytes = std::vector<uint8_t>;
using ByteView = std::span<const uint8_t>;

inline ByteView AsBytes(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(ByteView bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
inline Bytes ToBytes(std::string_view text) {
    return Bytes(text.begin(), text.end());
}

}  // namespace engine
