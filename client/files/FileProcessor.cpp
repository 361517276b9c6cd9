#include "client/files/FileProcessor.h"

#include "client/files/CrcVerify.h"
#include "client/files/FileHelper.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "engine/content/Bundle.h"
#include "engine/core/Log.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/Files.h"
#include "engine/platform/Platform.h"

namespace client {
Bundle* ObscureFileProcessor::LoadEncodeABFromStreamingAssets(const std::string& abName) {
    Bytes bytes;
    std::string path = JoinPath(GamePath::streamingAssetsAssetBundlePath, ProcessFileName(abName));
    return ProcessFile(path, bytes) ? Bundle::Open(std::move(bytes), abName) : nullptr;
}

void ObscureFileProcessor::Init(const std::string& key) {
    m_DecryptKey = FileNameTranslator::encoderKey = key;
    FileNameTranslator::Initialize();
}

std::string ObscureFileProcessor::MD5HashFileName(const std::string& input) {
    return FileNameTranslator::MD5Hash(input);
}

std::string ObscureFileProcessor::MD5HashFileNameWithBundleId(const std::string& input) {
    return FileNameTranslator::MD5HashWithBundleId(input);
}

std::string ObscureFileProcessor::ProcessFileName(const std::string& input) {
    return FileNameTranslator::Translate(input);
}

bool ObscureFileProcessor::ProcessFile(const std::string& filePath, Bytes& bytes) {
    if (!DefaultFileProcessor().ProcessFile(filePath, bytes)) return false;
    ProcessBytes(bytes);
    return true;
}

std::optional<std::string> ObscureFileProcessor::ProcessFileContent(const std::string& input) {
    Bytes bytes = ToBytes(input);
    return ProcessFileContent(bytes);
}

std::optional<std::string> ObscureFileProcessor::ProcessFileContent(Bytes& input) {
    ProcessBytes(input);
    return FileHelper::BytesToUTF8(input);
}

void ObscureFileProcessor::ProcessBytes(Bytes& input) {
    FileHelper::XORDecode(input, m_DecryptKey);
}

std::optional<std::string> ObscureFileProcessor::ProcessFileContentWithBundleIdKey(Bytes& input) {
    FileHelper::XORDecode(input, Platform::applicationId);
    return FileHelper::BytesToUTF8(input);
}

std::unordered_map<std::string, std::string>& FileNameTranslator::s_FileLookup() {
    static std::unordered_map<std::string, std::string> lookup;
    return lookup;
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

void AllABInPackageProcessor::Init() {
    m_PackageName = GamePath::fileProcessor->ProcessFileName("allABPackage");
    ReadLookup();
}

void AllABInPackageProcessor::ReadLookup() {
    std::string path = JoinPath(GamePath::streamingAssetsAssetBundlePath,
                                GamePath::fileProcessor->ProcessFileName("abOffsetLookup.bytes"));
    Bytes bytes;
    if (!GamePath::fileProcessor->ProcessFile(path, bytes)) throw FileNotFound(fmt::format("no \"{}\"", path));
    m_ABOffsetDict.clear();
    BinaryReader in(bytes, path);
    for (uint32_t left = in.ReadCount(9); left > 0; --left) {
        uint64_t offset = in.Read<uint64_t>();
        std::string name(in.ReadText());
        if (!m_ABOffsetDict.emplace(name, offset).second)
            throw DuplicateKey(fmt::format("\"{}\" twice in {}", name, path));
    }
}

uint64_t AllABInPackageProcessor::GetStreamingAssetABOffset(const std::string& abName) {
    auto found = m_ABOffsetDict.find(abName);
    return found == m_ABOffsetDict.end() ? 0 : found->second;
}

}  // namespace client
