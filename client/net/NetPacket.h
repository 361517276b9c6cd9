// One message of the game protocol: written, framed and sent, or received and read.
//
//     frame    EE CC 00 00 | payload length | CRC of the payload, CRC of the header: scrambled with the key | payload
//     payload  client: series number (4), system id, message id, fields      server: system id, message id, fields
//
// Packets come from NetPoolManager and return there when their holder is destroyed.
#pragma once

#include "client/net/NetBitStream.h"

namespace client {

class Encrypt;

class NetPacket final : public NetBitStream {
public:
    static constexpr int NETPACKET_DEFAULT_BUFFERSIZE = 256;
    static constexpr int NETPACKET_GROW_BUFFERSIZE = 128;
    static constexpr uint16_t TAG_VALUE = 0xCCEE;
    // The value of the header's checksum field while the checksum is computed. Must equal the server's.
    static inline uint16_t HEAD_SUM = 0x5A5A;

    NetPacket();

    uint8_t SysId = 0, MsgId = 0;
    int32_t PackSeries = 0;
    uint32_t connectionID = 0;

    // Begins a packet to the server.
    void InitWrite(uint8_t sysId, uint8_t msgId, int32_t packSeries);
    // Begins a packet in the server's format.
    void BeginWrite(uint8_t sysId, uint8_t msgId);
    // Completes the header. Afterwards, `frame()` returns the whole frame.
    void Packet(const Encrypt& encrypt);
    ByteView frame() const { return ByteView(m_DataBytes).first(size_t(PackageLength())); }

    // Takes over a complete received frame and moves the position to the first field.
    void UnPacket(ByteView frame);
    // Rewinds a packet that was written for the server, to read it from its start.
    void Unwind();
    void BeginRead_Test(uint8_t sysId, uint8_t msgId);

    // The bytes from the position to the end of the payload.
    ByteView rest() const;

    void Reset() override;

    // Returns a copy of the message in another packet.
    std::unique_ptr<NetPacket, struct PacketRecycler> Copy() const;

    BOOST_DESCRIBE_CLASS(NetPacket, (NetBitStream), (SysId, MsgId, PackSeries, connectionID), (), ())

protected:
    void ReadAssert_Impl(int count) override;

private:
    friend class PacketQueue;

    int32_t m_ReadCount = 0;  // number of values read after the message's ids, for error texts
    NetPacket* next_ = nullptr;
};

// Returns a packet to the pool.
struct PacketRecycler {
    void operator()(NetPacket* packet) const;
};
using PacketHolder = std::unique_ptr<NetPacket, PacketRecycler>;

// A FIFO queue that links the packets themselves, so that it never allocates.
class PacketQueue {
public:
    PacketQueue() = default;
    PacketQueue(PacketQueue&& other) noexcept { Swap(other); }
    ~PacketQueue() { Clear(); }

    void Push(PacketHolder packet);
    PacketHolder Pop();  // removes and returns the oldest packet; null if the queue is empty
    const NetPacket* front() const { return first_; }
    int size() const { return size_; }
    void Clear();
    void Swap(PacketQueue& other);

private:
    NetPacket *first_ = nullptr, *last_ = nullptr;
    int size_ = 0;
};

}  // namespace client
