#include "client/net/NetPacket.h"

#include "client/net/Encrypt.h"
#include "client/net/NetPoolManager.h"
#include "engine/core/Errors.h"

namespace client {

NetPacket::NetPacket() {
    InitBuffer(NETPACKET_DEFAULT_BUFFERSIZE);
}

void NetPacket::InitWrite(uint8_t sysId, uint8_t msgId, int32_t packSeries) {
    m_IsWrite = true;
    PackSeries = packSeries;
    WriteInt(packSeries);
    BeginWrite(sysId, msgId);
}

void NetPacket::BeginWrite(uint8_t sysId, uint8_t msgId) {
    m_IsWrite = true;
    WriteByte(SysId = sysId);
    WriteByte(MsgId = msgId);
}

void NetPacket::Packet(const Encrypt& encrypt) {
    WriteIntInHead(TAG_VALUE, TAG_OFFSET);
    WriteIntInHead(m_DataLength, DATALEN_OFFSET);
    WriteUShortInHead(Utils::CRC16Calc(frame().subspan(HEADER_LENGTH)), DATASUM_OFFSET);
    WriteUShortInHead(HEAD_SUM, HDRSUM_OFFSET);
    WriteUShortInHead(Utils::CRC16Calc(frame().first(HEADER_LENGTH)), HDRSUM_OFFSET);
    encrypt.EncodeRange(m_DataBytes, DATASUM_OFFSET, ENCODE_PART_SIZE);
}

void NetPacket::UnPacket(ByteView frame) {
    if (frame.size() > m_DataBytes.size()) m_DataBytes.resize(frame.size() + NETPACKET_GROW_BUFFERSIZE);
    std::copy(frame.begin(), frame.end(), m_DataBytes.begin());
    m_DataLength = int(frame.size()) - HEADER_LENGTH;
    m_DataPtr = 0;
    SysId = ReadByte();
    MsgId = ReadByte();
    m_ReadCount = 0;
}

void NetPacket::Unwind() {
    m_DataPtr = 0;
    PackSeries = ReadInt();
    SysId = ReadByte();
    MsgId = ReadByte();
    m_ReadCount = 0;
}

void NetPacket::BeginRead_Test(uint8_t sysId, uint8_t msgId) {
    NetBitStream::BeginRead_Test();
    SysId = sysId;
    MsgId = msgId;
}

ByteView NetPacket::rest() const {
    int start = std::clamp(m_DataPtr, 0, m_DataLength);
    return ByteView(m_DataBytes).subspan(size_t(start + HEADER_LENGTH), size_t(m_DataLength - start));
}

PacketHolder NetPacket::Copy() const {
    PacketHolder copy = NetPoolManager::Instance().GetNetPacket(PackageLength());
    *copy = *this;
    copy->next_ = nullptr;
    return copy;
}

void NetPacket::Reset() {
    SysId = MsgId = 0;
    connectionID = 0;
    NetBitStream::Reset();
}

void NetPacket::ReadAssert_Impl(int count) {
    if (Tell() + int64_t(count) > PackageLength())
        throw PastTheEnd(fmt::format("{} read excess sys={} func={} read={} where={} size={} arg={}", debugInfo, SysId,
                                     MsgId, count, m_DataPtr, m_DataLength, m_ReadCount));
    ++m_ReadCount;
}

void PacketRecycler::operator()(NetPacket* packet) const {
    NetPoolManager::Instance().RecycleNetPacket(std::unique_ptr<NetPacket>(packet));
}

void PacketQueue::Push(PacketHolder packet) {
    NetPacket* raw = packet.release();
    raw->next_ = nullptr;
    (last_ ? last_->next_ : first_) = raw;
    last_ = raw;
    ++size_;
}

PacketHolder PacketQueue::Pop() {
    PacketHolder packet(first_);
    if (!packet) return packet;
    first_ = std::exchange(packet->next_, nullptr);
    if (!first_) last_ = nullptr;
    --size_;
    return packet;
}

void PacketQueue::Clear() {
    while (Pop()) {
    }
}

void PacketQueue::Swap(PacketQueue& other) {
    std::swap(first_, other.first_);
    std::swap(last_, other.last_);
    std::swap(size_, other.size_);
}

}  // namespace client
