// Reads many values of a packet in a row, faster than the packet's own functions. The packet's position is updated when
// the cursor is destroyed; if the packet is too short, the packet's usual exception is thrown.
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

    // Reads a text. Its terminating zero byte may be missing if it is the last text of a message.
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
        packet_.ReadAssert(int(count));  // throws with the message's ids in the error text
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
