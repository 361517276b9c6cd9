#include "engine/files/BinaryReader.h"

namespace engine {

std::string_view BinaryReader::ReadText() {
    size_t start = position_;
    uint64_t length = 0;
    for (int shift = 0;; shift += 7) {
        uint8_t byte = Read<uint8_t>();
        length |= static_cast<uint64_t>(byte & 0x7F) << shift;
        if (!(byte & 0x80)) break;
        if (shift == 28) {
            position_ = start;
            throw FormatError(fmt::format("\"{}\": no text length at {}", name_, start));
        }
    }
    if (length > left()) {
        position_ = start;
        FailShort(length);
    }
    return AsText(ReadBytes(length));
}

void BinaryReader::Seek(size_t position) {
    if (position > data_.size())
        throw PastTheEnd(fmt::format("\"{}\": no position {} in {} bytes", name_, position, data_.size()));
    position_ = position;
}

void BinaryReader::FailShort(size_t wanted) const {
    throw PastTheEnd(
        fmt::format("read excess sys={} read={} where={} size={}", name_, wanted, position_, data_.size()));
}

void BinaryReader::FailCount(int32_t count, size_t smallest) {
    position_ -= sizeof(count);
    throw FormatError(fmt::format("\"{}\": a count of {} at {} does not fit the {} bytes left (at least {} each)",
                                  name_, count, position_, left() - sizeof(count), smallest));
}

}  // namespace engine
