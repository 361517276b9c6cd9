// String-table files: each text is stored once, at the beginning; the body refers to it by index.
//
//     BinaryDataWritter out(path);
//     out.Write("walk"); out.Write(12); out.Write("walk");   // the second one costs four bytes
//     out.Close();
//
//     BinaryDataReader in(ReadFile(path));
//     in.BeginRead();
//     std::string_view name = in.ReadString();
//     in.EndRead();
#pragma once

#include "client/Common.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/BinaryWriter.h"

namespace client {

class BinaryDataWritter {
public:
    static constexpr int32_t MAGIC = 0x00ABCDEF;

    explicit BinaryDataWritter(std::string filePath = {}) : m_FilePath(std::move(filePath)) {}

    void Write(std::string_view str);
    void Write(const char* str) { Write(std::string_view(str)); }
    void Write(int32_t value) { m_Content.Write<int32_t>(value); }
    void Write(int16_t value) { m_Content.Write<int16_t>(value); }
    void Write(uint8_t value) { m_Content.Write<uint8_t>(value); }
    void Write(ByteView bytes) { m_Content.WriteBytes(bytes); }  // without a length prefix

    // Writes the file. Without this call, nothing is written.
    void Close();
    Bytes Finish() const;  // the content that `Close` would write

private:
    std::string m_FilePath;
    BinaryWriter m_Content;
    std::vector<std::string> m_StringTable;
    std::unordered_map<std::string, int32_t> indexes_;
};

class BinaryDataReader {
public:
    explicit BinaryDataReader(Bytes bytes, std::string name = "string-table file")
        : bytes_(std::move(bytes)), m_Reader(bytes_, std::move(name)) {}
    BinaryDataReader(const BinaryDataReader&) = delete;

    void BeginRead();
    // Reads a text. The view stays valid as long as the reader exists.
    std::string_view ReadString();
    uint8_t ReadByte() { return m_Reader.Read<uint8_t>(); }
    int16_t ReadInt16() { return m_Reader.Read<int16_t>(); }
    int32_t ReadInt32() { return m_Reader.Read<int32_t>(); }
    void EndRead() { m_Reader.Read<int32_t>(); }

private:
    Bytes bytes_;
    BinaryReader m_Reader;
    std::vector<std::string_view> stringTable_;
};

}  // namespace client
