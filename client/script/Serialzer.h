// Serialises records for files in a player's folder: little-endian, without padding or type tags.
//
//     Serialzer out(64);
//     out.WriteInt(12);
//     out.WriteString("left");
//     DeSerialzer in;
//     in.SetData(out.GetBuffer());
//     int count = in.ReadInt();                    // throws at the end of the data
#pragma once

#include "client/Common.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"
#include "engine/text/DateTime.h"

namespace client {

class Serialzer {
public:
    explicit Serialzer(int size) : capacity_(size_t(std::max(size, 0))) {}
    virtual ~Serialzer() = default;

    void WriteInt(int32_t value) { m_memoryStream.Write<int32_t>(value); }
    void WriteUInt(uint32_t value) { m_memoryStream.Write<uint32_t>(value); }
    void WriteLong(int64_t value) { m_memoryStream.Write<int64_t>(value); }
    void WriteUShort(uint16_t value) { m_memoryStream.Write<uint16_t>(value); }
    void WriteByte(uint8_t value) { m_memoryStream.Write<uint8_t>(value); }
    void WriteBool(bool value) { m_memoryStream.Write<uint8_t>(value); }
    void WriteFloat(float value) { m_memoryStream.Write<float>(value); }
    void WriteDouble(double value) { m_memoryStream.Write<double>(value); }
    void WriteString(std::string_view value) { m_memoryStream.WriteText(value); }
    void WriteDateTime(DateTime value) { WriteString(value.Text()); }

    // Returns the whole buffer: the written data, followed by zeros up to its current capacity.
    Bytes GetBuffer() const {
        Bytes buffer = m_memoryStream.bytes();
        size_t capacity = capacity_;
        while (capacity < buffer.size()) capacity = std::max<size_t>(256, capacity * 2);
        buffer.resize(capacity);
        return buffer;
    }
    void Dispose() { m_memoryStream = {}; }
    void Cleanup() { Dispose(); }

private:
    size_t capacity_;
    BinaryWriter m_memoryStream;
};

class DeSerialzer {
public:
    virtual ~DeSerialzer() = default;
    void SetData(Bytes data) {
        m_memoryStream = std::move(data);
        m_binaryReader.emplace(m_memoryStream, "a player's record");
    }

    int32_t ReadInt() { return in().Read<int32_t>(); }
    uint32_t ReadUInt() { return in().Read<uint32_t>(); }
    int64_t ReadLong() { return in().Read<int64_t>(); }
    uint16_t ReadUShort() { return in().Read<uint16_t>(); }
    uint8_t ReadByte() { return in().Read<uint8_t>(); }
    bool ReadBool() { return in().Read<bool>(); }
    float ReadFloat() { return in().Read<float>(); }
    double ReadDouble() { return in().Read<double>(); }
    std::string ReadString() { return std::string(in().ReadText()); }
    DateTime ReadDateTime() {
        std::string text = ReadString();
        if (std::optional<DateTime> time = DateTime::Parse(text)) return *time;
        throw FormatError(fmt::format("\"{}\" is no date", text));
    }

    void Dispose() {
        m_binaryReader.reset();
        m_memoryStream = {};
    }
    void Cleanup() { Dispose(); }

private:
    BinaryReader& in() {
        if (!m_binaryReader) throw InvalidOperation("there is no data to read");
        return *m_binaryReader;
    }
    Bytes m_memoryStream;
    std::optional<BinaryReader> m_binaryReader;
};

}  // namespace client
