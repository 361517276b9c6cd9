// The growable little-endian byte buffer of a packet, with one position for both reading and writing.
//
//     stream.WriteInt(5);
//     stream.WriteString("abc");                 // 16-bit byte count, UTF-8, one zero byte
//     if (!stream.IsValid()) ...                 // a write exceeded the maximum length
//
// The first 12 bytes of the buffer are reserved for the frame header; positions are counted from behind them. Reading
// past the end throws PastTheEnd. May be used by one thread at a time.
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client {

class NetBitStream {
public:
    static constexpr int HEADER_LENGTH = 12;
    static constexpr int TAG_OFFSET = 0, DATALEN_OFFSET = 4, DATASUM_OFFSET = 8, HDRSUM_OFFSET = 10;
    static constexpr int ENCODE_PART_SIZE = 4;
    static constexpr int MAX_PACKET_LENGTH = 32780;  // including the header

    static inline std::string debugInfo;  // prefix of the error text when a packet is too short

    virtual ~NetBitStream() = default;

    void InitBuffer(int size);
    // Makes the stream empty, valid and readable again. The capacity is kept.
    virtual void Reset();

    bool IsValid() const { return m_IsValid; }
    const Bytes& BYTES() const { return m_DataBytes; }
    int dataPtr() const { return m_DataPtr; }
    int DataLength() const { return m_DataLength; }
    int PackageLength() const { return m_DataLength + HEADER_LENGTH; }
    int ByteLength() const { return int(m_DataBytes.size()); }
    // The position as an index into the whole buffer.
    int Tell() const { return m_DataPtr + HEADER_LENGTH; }

    // `where` is SEEK_SET, SEEK_CUR or SEEK_END. The result is clamped to the data.
    void Seek(int where, int offset);
    void AdvanceWriteOffset(int count);
    void AdvanceReadOffset(int count) { m_DataPtr += count; }
    // For tests: BeginRead_Test() switches to reading what was written, BeginWrite_Test() to writing from the start.
    void BeginWrite_Test();
    void BeginRead_Test();

    // Write and read a number.
    template <class T>
        requires std::is_arithmetic_v<T>
    void Write(T value) {
        static_assert(std::endian::native == std::endian::little);
        if (!CanWrite(sizeof(T))) {
            m_IsValid = false;
            return;
        }
        std::memcpy(Place(Tell(), sizeof(T)), &value, sizeof(T));
        AdvanceWriteOffset(sizeof(T));
    }

    template <class T>
    T Read() {
        ReadAssert_Impl(sizeof(T));
        T value;
        std::memcpy(&value, Place(Tell(), sizeof(T)), sizeof(T));
        m_DataPtr += int(sizeof(T));
        return value;
    }

    void WriteByte(uint8_t value) { Write(value); }
    void WriteSByte(int8_t value) { Write(value); }
    void WriteBool(bool value) { Write(uint8_t(value)); }
    void WriteShort(int16_t value) { Write(value); }
    void WriteUShort(uint16_t value) { Write(value); }
    void WriteInt(int32_t value) { Write(value); }
    void WriteUInt(uint32_t value) { Write(value); }
    void WriteInt64(int64_t value) { Write(value); }
    void WriteUInt64(uint64_t value) { Write(value); }
    void WriteInt64(const std::string& hex) { Write(ParseHex(hex)); }
    void WriteUInt64(const std::string& hex) { Write(ParseHex(hex)); }
    void WriteFloat(float value) { Write(value); }
    void WriteString(std::string_view text);

    uint8_t ReadByte() { return Read<uint8_t>(); }
    int8_t ReadSByte() { return Read<int8_t>(); }
    bool ReadBool() { return Read<uint8_t>() != 0; }
    int16_t ReadShort() { return Read<int16_t>(); }
    uint16_t ReadUShort() { return Read<uint16_t>(); }
    int32_t ReadInt() { return Read<int32_t>(); }
    uint32_t ReadUInt() { return Read<uint32_t>(); }
    int64_t ReadInt64() { return Read<int64_t>(); }
    uint64_t ReadUInt64() { return Read<uint64_t>(); }
    float ReadFloat() { return Read<float>(); }
    std::string ReadString();

    // Variable-length integers: seven bits per byte, low bits first. Signed values are zigzag-encoded.
    void WriteVarUInt32(uint32_t value) { WriteVarUInt64(value); }
    void WriteVarSInt32(int32_t value) { WriteVarUInt64(EncodeZigZag32(value)); }
    void WriteVarUInt64(uint64_t value);
    void WriteVarSInt64(int64_t value) { WriteVarUInt64(EncodeZigZag64(value)); }
    uint32_t ReadVarUInt32();
    int32_t ReadVarSInt32() { return DecodeZigZag32(ReadVarUInt32()); }
    uint64_t ReadVarUInt64();
    int64_t ReadVarSInt64() { return DecodeZigZag64(ReadVarUInt64()); }

    static uint32_t EncodeZigZag32(int32_t n) { return (uint32_t(n) << 1) ^ uint32_t(n >> 31); }
    static uint64_t EncodeZigZag64(int64_t n) { return (uint64_t(n) << 1) ^ uint64_t(n >> 63); }
    static int32_t DecodeZigZag32(uint32_t n) { return int32_t((n >> 1) ^ (0 - (n & 1))); }
    static int64_t DecodeZigZag64(uint64_t n) { return int64_t((n >> 1) ^ (0 - (n & 1))); }

    void ReadAssert(int count) { ReadAssert_Impl(count); }

    BOOST_DESCRIBE_CLASS(NetBitStream, (),
                         (Seek, WriteByte, WriteSByte, WriteBool, WriteShort, WriteUShort, WriteInt, WriteUInt,
                          (void(int64_t))WriteInt64, (void(const std::string&))WriteInt64, (void(uint64_t))WriteUInt64,
                          (void(const std::string&))WriteUInt64, WriteFloat, WriteString, WriteVarUInt32,
                          WriteVarSInt32, WriteVarUInt64, WriteVarSInt64, ReadByte, ReadSByte, ReadBool, ReadShort,
                          ReadUShort, ReadInt, ReadUInt, ReadInt64, ReadUInt64, ReadFloat, ReadString, ReadVarUInt32,
                          ReadVarSInt32, ReadVarUInt64, ReadVarSInt64),
                         (), ())

protected:
    bool CanWrite(int count);
    virtual void ReadAssert_Impl(int count);
    // Ensures a capacity of `needSize` bytes, including the header.
    bool _EnlargeDataSize(int needSize);

    void WriteUShortInHead(uint16_t value, int index) { std::memcpy(Place(index, 2), &value, 2); }
    void WriteIntInHead(int32_t value, int index) { std::memcpy(Place(index, 4), &value, 4); }

    // Returns `count` bytes of the buffer from `index` on. Throws OutOfRange if the buffer is shorter.
    uint8_t* Place(int index, int count);

    bool m_IsWrite = false;
    bool m_IsValid = true;
    int32_t m_DataPtr = 0;
    int32_t m_DataLength = 0;
    Bytes m_DataBytes;

private:
    static uint64_t ParseHex(const std::string& text);
};

}  // namespace client
