#include "client/files/RawDataDictionary.h"

#include "client/files/DataLoader.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/text/Text.h"

namespace client {

OrderedMap<std::string, IRawDataCollection*>& RawDataConfig::s_RawDataDictAll() {
    static auto* all = new OrderedMap<std::string, IRawDataCollection*>;
    return *all;
}

bool RawDataTable::ShouldLoadFromBundle() {
    return DataLoader::loadFromBundle;
}

void RawDataTable::Init(const std::string& fileurl, int Keys, int Splitter, const std::string& crc) {
    RawDataConfig::s_RawDataDictAll().TryAdd(fileurl, this);
    mKeyCount = Keys;
    m_Splitter = Splitter;
    m_CRC = crc;
    filename_ = fileurl;
    m_Fileurl = ShouldLoadFromBundle() ? fileurl : JoinPath(RawDataConfig::rootPath, fileurl);
    if (Splitter > 1) m_Fileurl += "_{0}";
    if (!ShouldLoadFromBundle()) m_Fileurl += ".data";
}

RawDataTable::~RawDataTable() {
    IRawDataCollection** entry = RawDataConfig::s_RawDataDictAll().Find(filename_);
    if (entry && *entry == this) RawDataConfig::s_RawDataDictAll().Remove(filename_);
}

bool RawDataTable::Open(RawFile& file, const std::string& fileUrl) const {
    if (ShouldLoadFromBundle()) {
        Bytes bytes = DataLoader::ReadData(fileUrl);
        if (bytes.empty()) return false;
        file.ReadFile(std::move(bytes), fileUrl);
    } else if (!file.ReadFile(fileUrl)) {
        throw FileNotFound(fmt::format("Reader File {} Failed", fileUrl));
    }
    if (file.MaxKeys != mKeyCount)
        throw FormatError(fmt::format("从新导表并刷新Kiln编译脚本,Reader File {} KeyCount Not match expected {} get {}",
                                      fileUrl, mKeyCount, file.MaxKeys));
    if (RawFile::s_IsCheckKeyCRC && file.CRC != m_CRC)
        throw FormatError(fmt::format("Reader File {} CRC Not match expected {} get {}", m_Fileurl, m_CRC, file.CRC));
    return true;
}

std::string RawDataTable::SubTableName(int64_t part) const {
    return ReplaceAll(m_Fileurl, "{0}", std::to_string(part));
}

void RawDataTable::LogDuplicate(const std::string& id) const {
    LogError("重复 id {} in {}", id, m_Fileurl);
}

void RawDataTable::CheckEnd(const RawFile& file) const {
    if (!file.EndOfFile()) throw FormatError(fmt::format("Reader File excess {}", m_Fileurl));
}

}  // namespace client
