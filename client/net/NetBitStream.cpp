#include "client/net/NetBitStream.h"

#include <charconv>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace client {

void NetBitStream::InitBuffer(int size) {
    m_DataBytes.assign(size_t(size), 0);
    m_DataPtr = m_DataLength = 0;
}

void NetBitStream::Reset() {
    m_IsWrite = false;
    m_IsValid = true;
    m_DataPtr = m_DataLength = 0;
    std::fill(m_DataBytes.begin(), m_DataBytes.end(), 0);
}

void NetBitStream::Seek(int where, int offset) {
    if (where < SEEK_SET || where > SEEK_END) return;
    int64_t start = where == SEEK_SET ? 0 : where == SEEK_END ? m_DataLength : m_DataPtr;
    m_DataPtr = int(std::clamp<int64_t>(start + offset, 0, m_DataLength));
}

void NetBitStream::AdvanceWriteOffset(int count) {
    m_DataPtr += count;
    m_DataLength = m_DataPtr;
}

void NetBitStream::BeginWrite_Test() {
    m_IsWrite = true;
    m_DataPtr = 0;
}

void NetBitStream::BeginRead_Test() {
    m_IsWrite = false;
    m_DataLength = m_DataPtr;
    m_DataPtr = 0;
}

bool NetBitStream::CanWrite(int count) {
    if (!m_IsWrite) {
        LogWarning("unable to write packet _mIsWrite is false");
        return false;
    }
    int needSize = PackageLength() + count;
    return needSize <= std::min(ByteLength(), MAX_PACKET_LENGTH) || _EnlargeDataSize(needSize);
}

bool NetBitStream::_EnlargeDataSize(int needSize) {
    if (needSize > MAX_PACKET_LENGTH) {
        LogWarning("unable to write packet is full");
        return false;
    }
    int generous = needSize + PackageLength();
    m_DataBytes.resize(size_t(generous <= MAX_PACKET_LENGTH ? generous : needSize));
    return true;
}

void NetBitStream::ReadAssert_Impl(int count) {
    if (Tell() + int64_t(count) > PackageLength())
        throw PastTheEnd(fmt::format("read excess read={} where={} size={}", count, m_DataPtr, m_DataLength));
}

uint8_t* NetBitStream::Place(int index, int count) {
    if (index < 0 || count < 0 || size_t(index) + size_t(count) > m_DataBytes.size())
        throw OutOfRange(fmt::format("bytes {} to {} lie outside the buffer of {}", index, int64_t(index) + count,
                                     m_DataBytes.size()));
    return m_DataBytes.data() + index;
}

void NetBitStream::WriteString(std::string_view text) {
    int count = int(text.size());
    if (text.size() > 65535 || !CanWrite(count + 3)) {
        if (text.size() > 65535) LogWarning("unable to write a text of {} bytes", text.size());
        m_IsValid = false;
        return;
    }
    WriteUShort(uint16_t(count));
    std::copy(text.begin(), text.end(), Place(Tell(), count));
    AdvanceWriteOffset(count);
    WriteByte(0);
}

std::string NetBitStream::ReadString() {
    int count = ReadUShort();
    if (count > 0) ReadAssert_Impl(count);
    const char* bytes = count ? reinterpret_cast<const char*>(Place(Tell(), count)) : "";
    m_DataPtr += count + 1;
    return std::string(bytes, size_t(count));
}

void NetBitStream::WriteVarUInt64(uint64_t value) {
    uint8_t bytes[10];
    int count = 0;
    for (; value > 127; value >>= 7) bytes[count++] = uint8_t(value | 128);
    bytes[count++] = uint8_t(value);
    if (!CanWrite(count)) {
        m_IsValid = false;
        return;
    }
    std::copy_n(bytes, count, Place(Tell(), count));
    AdvanceWriteOffset(count);
}

uint32_t NetBitStream::ReadVarUInt32() {
    uint32_t value = 0;
    for (int i = 0; i < 10; ++i) {  // also accepts 64-bit values, of which only the low 32 bits are kept
        uint8_t byte = ReadByte();
        if (i < 5) value |= uint32_t(byte & 127) << (7 * i);
        if (byte < 128) return value;
    }
    throw FormatError("ReadRawVarint32 : MalformedVarint");
}

uint64_t NetBitStream::ReadVarUInt64() {
    uint64_t value = 0;
    for (int i = 0; i < 10; ++i) {
        uint8_t byte = ReadByte();
        value |= uint64_t(byte & 127) << (7 * i);
        if (byte < 128) return value;
    }
    throw FormatError("ReadRawVarint64 : MalformedVarint");
}

uint64_t NetBitStream::ParseHex(const std::string& text) {
    size_t start = text.starts_with("0x") || text.starts_with("0X") ? 2 : 0;
    uint64_t value = 0;
    auto [end, error] = std::from_chars(text.data() + start, text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size())
        throw FormatError(fmt::format("\"{}\" is not a hexadecimal number of 64 bits", text));
    return value;
}

}  // namespace client
