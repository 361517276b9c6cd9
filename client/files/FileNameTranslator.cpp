#include "client/files/FileNameTranslator.h"

#include "client/files/CrcVerify.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/config/IFileProcessor.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/Files.h"
#include "engine/platform/Platform.h"

namespace client {

std::unordered_map<std::string, std::string>& FileNameTranslator::s_FileLookup() {
    static std::unordered_map<std::string, std::string> lookup;
    return lookup;
}

void FileNameTranslator::Initialize() {
    std::string name = AppDataModel::AppConfig_GetString(fileLookupName, fileLookupName).value_or(fileLookupName);
    std::string path = JoinPath(GamePath::streamingAssetsAssetBundlePath, name);
    Bytes bytes;
    if (!GamePath::fileProcessor->ProcessFile(path, bytes)) {
        LogError("Load fileLookupName Exception {} data is null.", path);
        return;
    }
    std::unordered_map<std::string, std::string> lookup;
    BinaryReader in(bytes, path);
    for (uint32_t left = in.ReadCount(2); left > 0; --left) {
        std::string name(in.ReadText()), stored(in.ReadText());
        if (!lookup.emplace(name, stored).second) throw DuplicateKey(fmt::format("\"{}\" twice in {}", name, path));
    }
    s_FileLookup() = std::move(lookup);
}

std::string FileNameTranslator::Translate(const std::string& input) {
    std::string stored;
    return TryTranslate(input, stored) ? stored : input;
}

bool FileNameTranslator::TryTranslate(const std::string& input, std::string& value) {
    auto found = s_FileLookup().find(input);
    if (found == s_FileLookup().end()) return false;
    value = found->second;
    return true;
}

std::string FileNameTranslator::MD5Hash(const std::string& file) {
    return !isMakeMD5Hash || file.empty() ? file : GenMD5(file);
}

std::string FileNameTranslator::MD5HashWithBundleId(const std::string& file) {
    return !isMakeMD5Hash || file.empty() ? file : GenMD5(GetEncryptionKey(), file);
}

std::string FileNameTranslator::GenMD5(const std::string& key, const std::string& file) {
    return MD5Security(file + key);
}

std::string FileNameTranslator::MD5Security(const std::string& text) {
    return CrcVerify::GenMD5(text);
}

std::string FileNameTranslator::GetEncryptionKey() {
    return Platform::applicationId;
}

}  // namespace client
