// Reads many values of a packet in a row, faster than the packet itself does. The packet moves along when the cursor is
// done with, and throws its own error where it is too short.
//
//     PacketCursor in(packet);
//     record.x = in.Read<int32_t>();
#pragma once

#include "client/net/NetPacket.h"

namespace client {

class PacketCursor {
public:
    explicit PacketCursor(NetPacket& packet) : packet_(packet), rest_(packet.rest()), at_(rest_.data()) {}
    ~PacketCursor() { Return(); }

    template <class T>
    T Read() {
        Need(sizeof(T));
        T value;
        std::memcpy(&value, at_, sizeof(T));
        at_ += sizeof(T);
        return value;
    }

    // The zero byte behind the last text of a message may be missing.
    std::string_view ReadText() {
        size_t length = Read<uint16_t>();
        Need(length);
        std::string_view text(reinterpret_cast<const char*>(at_), length);
        at_ += std::min(length + 1, left());
        return text;
    }

    size_t left() const { return size_t(rest_.data() + rest_.size() - at_); }

private:
    void Need(size_t count) {
        if (left() >= count) return;
        Return();
        packet_.ReadAssert(int(count));  // throws, and names the message
    }
    void Return() {
        packet_.AdvanceReadOffset(int(at_ - rest_.data()));
        rest_ = rest_.subspan(size_t(at_ - rest_.data()));
    }

    NetPacket& packet_;
    ByteView rest_;
    const uint8_t* at_;
};

}  // namespace client
