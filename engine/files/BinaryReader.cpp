#include "engine/files/BinaryReader.h"

namespace engine {

std::string_view BinaryReader::ReadText() {
    constexpr size_t longest = 5;
    uint64_t length = 0;
    size_t head = 0;  // number of bytes that hold the length
    for (uint8_t byte = 0x80; byte & 0x80; ++head) {
        if (head == longest) throw FormatError(fmt::format("\"{}\": invalid text length at byte {}", name_, position_));
        if (head == left()) FailShort(head + 1);
        byte = data_[position_ + head];
        length |= static_cast<uint64_t>(byte & 0x7F) << (7 * head);
    }
    return AsText(ReadBytes(head + length).subspan(head));
}

void BinaryReader::Seek(size_t position) {
    if (position > data_.size())
        throw PastTheEnd(fmt::format("\"{}\": position {} is beyond its {} bytes", name_, position, data_.size()));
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
