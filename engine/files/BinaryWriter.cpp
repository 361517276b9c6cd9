#include "engine/files/BinaryWriter.h"

#include "engine/core/Errors.h"

namespace engine {

void BinaryWriter::WriteText(std::string_view text) {
    if (text.size() > std::numeric_limits<int32_t>::max()) throw OutOfRange("a text above 2 GB can't be written");
    uint32_t length = static_cast<uint32_t>(text.size());
    for (; length >= 0x80; length >>= 7) Write<uint8_t>(static_cast<uint8_t>(length | 0x80));
    Write<uint8_t>(static_cast<uint8_t>(length));
    WriteBytes(AsBytes(text));
}

void BinaryWriter::WriteTableText(std::string_view text) {
    if (text.size() > 0xFFFF)
        throw OutOfRange(fmt::format("a text of {} bytes is longer than the 65535 that a table holds", text.size()));
    Write<uint16_t>(static_cast<uint16_t>(text.size()));
    if (text.empty()) return;
    WriteBytes(AsBytes(text));
    Write<uint8_t>(0);
}

}  // namespace engine
