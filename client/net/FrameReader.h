// Cuts the bytes received from a connection into packets, however the network has split or joined them.
//
//     size_t count = socket.ReadSome(reader.room(), fault);
//     reader.Add(count);
//     while (PacketHolder packet = reader.Next()) ...          // null until a whole frame has arrived
//
// Garbage between frames causes only a few log entries, however much there is (see TimesSoFar.h).
#pragma once

#include "client/net/NetPacket.h"

namespace client {

class FrameReader {
public:
    // size of the receive buffer; doubles, permanently, when a frame needs more
    static inline std::atomic<int> MAX_RECV_BUFF = 0x40000;
    static constexpr int MAX_PAYLOAD = 16 * 1024 * 1024;  // longer frames are treated as garbage

    FrameReader() : m_RecvBuff(size_t(MAX_RECV_BUFF)) {}

    // returns the free part of the buffer, for the next received bytes; never empty
    std::span<uint8_t> room() { return std::span(m_RecvBuff).subspan(end_); }
    void Add(size_t count) { end_ += count; }

    // Reads the server's salt, the four bytes before the first frame. Returns nullopt until all four have arrived.
    std::optional<int32_t> TakeInt();
    PacketHolder Next();

private:
    ByteView rest() const { return ByteView(m_RecvBuff).subspan(start_, end_ - start_); }
    bool FindTag();
    void MakeRoom();

    Bytes m_RecvBuff;
    size_t start_ = 0, end_ = 0;  // the received bytes that haven't been cut into frames yet
    bool skipping_ = false;       // true while skipping invalid bytes that have been logged already
    int64_t missingTags_ = 0, impossibleLengths_ = 0;
    uint8_t last_sid = 0, last_pid = 0;
    int last_size = 0;
};

}  // namespace client
