#include "client/files/BinaryData.h"

#include "engine/files/Files.h"

namespace client {

void BinaryDataWritter::Write(std::string_view str) {
    auto [entry, added] = indexes_.emplace(str, static_cast<int32_t>(m_StringTable.size()));
    if (added) m_StringTable.emplace_back(str);
    Write(entry->second);
}

void BinaryDataWritter::Close() {
    WriteAtomically(m_FilePath, Finish());
}

Bytes BinaryDataWritter::Finish() const {
    BinaryWriter file;
    file.Write<int32_t>(MAGIC);
    file.Write<int32_t>(static_cast<int32_t>(m_StringTable.size()));
    for (const std::string& text : m_StringTable) file.WriteText(text);
    file.Write<int32_t>(MAGIC);
    file.WriteBytes(m_Content.bytes());
    file.Write<int32_t>(MAGIC);
    return file.Take();
}

void BinaryDataReader::BeginRead() {
    m_Reader.Read<int32_t>();
    stringTable_.resize(m_Reader.ReadCount(1));
    for (std::string_view& text : stringTable_) text = m_Reader.ReadText();
    m_Reader.Read<int32_t>();
}

std::string_view BinaryDataReader::ReadString() {
    int32_t index = ReadInt32();
    if (index < 0 || static_cast<size_t>(index) >= stringTable_.size())
        throw OutOfRange(fmt::format("\"{}\" has {} texts, no number {}", m_Reader.name(), stringTable_.size(), index));
    return stringTable_[index];
}

}  // namespace client
