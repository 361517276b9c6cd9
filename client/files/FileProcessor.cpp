// Obfuscates the files of the installed package, and restores them.
#include "client/files/FileProcessor.h"

#include "client/files/FileHelper.h"
#include "client/files/FileNameTranslator.h"
#include "client/frame/config/GamePath.h"
#include "engine/content/Bundle.h"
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
