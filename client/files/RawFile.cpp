#include "client/files/RawFile.h"

#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace client {

bool RawFile::ReadFromBytes(Bytes buffer, std::string name) {
    bytes_ = std::move(buffer);
    in_ = BinaryReader(bytes_, std::move(name));
    return true;
}

bool RawFile::ReadFile(Bytes buffer, std::string name) {
    ReadFromBytes(std::move(buffer), std::move(name));
    ReadHeader();
    return true;
}

bool RawFile::ReadFileOnly(const std::string& filename) {
    if (!fs::is_regular_file(filename)) return false;
    FileName = filename;
    return ReadFromBytes(engine::ReadFile(filename), filename);
}

bool RawFile::ReadFile(const std::string& filename) {
    if (!ReadFileOnly(filename)) return false;
    ReadHeader();
    return true;
}

bool RawFile::ReadData(const std::string& path, const std::string& filename) {
    return ReadFromBytes(DataLoader::ReadData(path, filename), filename);
}

void RawFile::ReadHeader() {
    Version = ReadInt();
    Timestamp = ReadInt();
    DataType = ReadInt();
    MaxKeys = ReadInt();
    CRC = ReadString();
    EntryCount = ReadInt();
}

std::unique_ptr<RawFile> RawFile::CreateFromFileSystem(const std::string& fileName, bool bHeader) {
    auto file = std::make_unique<RawFile>();
    if (DataLoader::loadFromBundle)
        file->ReadFromBytes(DataLoader::ReadData(fileName), fileName);
    else if (!file->ReadFileOnly(JoinPath(GamePath::writablePath, fileName)))
        return nullptr;
    if (bHeader) file->ReadHeader();
    return file;
}

void RawFile::StartWrite(int Size) {
    m_IsWrite = true;
    out_ = BinaryWriter();
    out_.Reserve(static_cast<size_t>(std::max(Size, 0)));
}

void RawFile::WriteHeader() {
    for (int32_t value : {Version, Timestamp, DataType, MaxKeys}) WriteInt(value);
    WriteString(CRC);
    WriteInt(EntryCount);
}

void RawFile::EndWrite(const std::string& fileurl) {
    WriteAtomically(fileurl, out_.bytes());
    LogInfo("finish write {}", fileurl);
}

bool RawFile::CanWrite() {
    if (m_IsWrite) return true;
    LogWarning("unable to write packet _mIsWrite is false");
    return m_IsValid = false;
}

void RawFile::WriteString(std::string_view str) {
    if (CanWrite()) out_.WriteTableText(str);
}

}  // namespace client
