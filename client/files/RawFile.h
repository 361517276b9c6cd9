// The client's binary files: data tables, map and scene settings, sprite tables, stored paths.
//
//     RawFile file;
//     file.ReadData(root, "config/setting/objpath.bytes");       // from the data bundles, or loose
//     int version = file.ReadInt();
//
//     file.StartWrite(1024);
//     RawFileWritter::Write(file, 12);
//     file.EndWrite(path);
//
// Reading past the end throws and keeps the position. `RawFileReaderUtils` has a reader for each type of column.
#pragma once

#include "client/Common.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"

namespace client {

class RawFile {
public:
    // Whether a table rejects files whose schema tag differs from its own.
    static inline bool s_IsCheckKeyCRC = true;

    // The header of a data table: `MaxKeys` columns per record, `EntryCount` records.
    int32_t Version = 0, Timestamp = 0, DataType = 0, MaxKeys = 0, EntryCount = 0;
    std::string CRC;
    std::string FileName;  // the file that was last read from disk

    RawFile() = default;
    RawFile(const RawFile&) = delete;

    // These functions read from memory; ReadFile also reads the header. `name` identifies the data in error texts.
    bool ReadFromBytes(Bytes buffer, std::string name = {});
    bool ReadFile(Bytes buffer, std::string name = {});
    // Read a file from disk. They return false and change nothing if it doesn't exist. ReadFile also reads the header.
    bool ReadFileOnly(const std::string& filename);
    bool ReadFile(const std::string& filename);
    bool ReadData(const std::string& path, const std::string& filename);
    void ReadHeader();
    // Reads a file from the data bundles, or from the writable folder if `DataLoader::loadFromBundle` is false. If the
    // file is missing, throws in the first case and returns null in the second.
    static std::unique_ptr<RawFile> CreateFromFileSystem(const std::string& fileName, bool bHeader);

    bool EndOfFile() const { return in_.AtEnd(); }
    int Tell() const { return static_cast<int>(m_IsWrite ? out_.bytes().size() : in_.position()); }
    int PackageLength() const { return static_cast<int>(m_IsWrite ? out_.bytes().size() : in_.size()); }

    int8_t ReadSByte() { return in_.Read<int8_t>(); }
    uint8_t ReadByte() { return in_.Read<uint8_t>(); }
    bool ReadBool() { return in_.Read<bool>(); }
    int16_t ReadShort() { return in_.Read<int16_t>(); }
    uint16_t ReadUShort() { return in_.Read<uint16_t>(); }
    int32_t ReadInt() { return in_.Read<int32_t>(); }
    uint32_t ReadUInt() { return in_.Read<uint32_t>(); }
    int64_t ReadInt64() { return in_.Read<int64_t>(); }
    uint64_t ReadUInt64() { return in_.Read<uint64_t>(); }
    float ReadFloat() { return in_.Read<float>(); }
    std::string ReadString() { return std::string(in_.ReadTableText()); }
    BinaryReader& reader() { return in_; }

    // Switches to writing. Writes before this call are refused with a warning and clear `IsValid`.
    void StartWrite(int Size);
    void WriteHeader();
    void EndWrite(const std::string& fileurl);
    bool IsValid() const { return m_IsValid; }

    void WriteByte(uint8_t value) { Write(value); }
    void WriteBool(bool value) { Write(value); }
    void WriteShort(int16_t value) { Write(value); }
    void WriteUShort(uint16_t value) { Write(value); }
    void WriteInt(int32_t value) { Write(value); }
    void WriteInt64(int64_t value) { Write(value); }
    void WriteFloat(float value) { Write(value); }
    // Throws OutOfRange above 65,535 bytes, the limit of the format.
    void WriteString(std::string_view str);
    const Bytes& written() const { return out_.bytes(); }

private:
    bool CanWrite();
    template <class T>
    void Write(T value) {
        if (CanWrite()) out_.Write<T>(value);
    }

    Bytes bytes_;
    BinaryReader in_{ByteView()};
    BinaryWriter out_;
    bool m_IsWrite = false, m_IsValid = true;
};

}  // namespace client
