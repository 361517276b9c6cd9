// Cuts the bytes of a connection into packets, however they arrive.
//
//     size_t count = socket.ReadSome(reader.room(), fault);
//     reader.Add(count);
//     while (PacketHolder packet = reader.Next()) ...          // none until a whole frame has come
//
// Garbage between frames costs a few log lines, however much there is (TimesSoFar.h).
#pragma once

#include "client/net/NetPacket.h"

namespace client {

class FrameReader {
public:
    static inline std::atomic<int> MAX_RECV_BUFF = 0x40000;  // doubles, for good, when a frame needs more
    static constexpr int MAX_PAYLOAD = 16 * 1024 * 1024;     // a longer one is taken for garbage

    FrameReader() : m_RecvBuff(size_t(MAX_RECV_BUFF)) {}

    std::span<uint8_t> room() { return std::span(m_RecvBuff).subspan(end_); }  // never empty
    void Add(size_t count) { end_ += count; }

    // Four bytes that come before any frame; nothing until all have come.
    std::optional<int32_t> TakeInt();
    PacketHolder Next();

private:
    ByteView rest() const { return ByteView(m_RecvBuff).subspan(start_, end_ - start_); }
    bool FindTag();
    void MakeRoom();

    Bytes m_RecvBuff;
    size_t start_ = 0, end_ = 0;  // what is not cut yet
    bool skipping_ = false;       // inside garbage that was counted already
    int64_t missingTags_ = 0, impossibleLengths_ = 0;
    uint8_t last_sid = 0, last_pid = 0;
    int last_size = 0;
};

}  // namespace client
