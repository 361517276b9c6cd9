#include "client/assets/bundles/LoadErrorText.h"

#include "client/assets/patch/UpdateManager.h"
#include "engine/files/Files.h"
#include "engine/text/DateTime.h"
#include "engine/web/WebRequest.h"

namespace client {

FileIORecord* FileIORecord::GetOpenCount(const std::string& filePath) {
    static auto& s_FileIOCount = *new std::unordered_map<std::string, FileIORecord>;
    if (!createFileIORecord) return nullptr;
    FileIORecord& record = s_FileIOCount[filePath];
    ++record.openCount;
    return &record;
}

std::string BuildAssetBundleLoadErrorString(const std::string& prefix, const AssetBundleInfo& info,
                                            eFileLocation location, uint64_t offset, const FileIORecord* record,
                                            bool isLoadAfterDownload) {
    std::string text =
        fmt::format("{} DateTime.Now = {} fileLocation = {}", prefix, DateTime::Now().Text(), NameOf(location));
    text += record ? fmt::format(" fileIORecord.openCount = {} fileIORecord.closeCount = {}", record->openCount,
                                 record->closeCount)
                   : " fileIORecord = null ";
    text += fmt::format(" writableFilePath = {} streamingAssetPath = {} version = {} offest = {} downloadURL = {}",
                        info.writableFilePath(), info.streamingAssetPath(), info.version, offset,
                        WithoutQuery(info.downloadURL()));
    if (isLoadAfterDownload) text += " isLoadAfterDownload = true";
    FileAssetInfo local;
    eFileLocation localLocation = UpdateManager::Instance()->GetLocalFile(info.filePath, local);
    text += fmt::format(" localFileInfo.fileLocation = {} localFileInfo.version = {}", NameOf(localLocation),
                        local.version);

    fs::path path = info.GetAssetBundleFullPath(location);
    std::error_code missing;
    uintmax_t size = fs::file_size(path, missing);
    if (missing) return text + " File.Exists = false ";
    std::string openError;
    try {
        ReadFile(path);
    } catch (const std::exception& e) {
        openError = e.what();
    }
    return text + fmt::format(" FileOpenError = {} File.Exists = true  LocalFile.size = {} ServerFile.size = {}",
                              openError, size, info.fileSize);
}

}  // namespace client
