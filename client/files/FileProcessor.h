// Reads obfuscated files: translates their names by a table or a hash, and decodes their contents with a key.
#pragma once

#include "client/frame/config/IFileProcessor.h"

namespace client {

// XORs the content with the repeated key that `Init` receives.
class ObscureFileProcessor : public IFileProcessor {
public:
    void Init(const std::string& key) override;
    std::string MD5HashFileName(const std::string& input) override;
    std::string MD5HashFileNameWithBundleId(const std::string& input) override;
    std::string ProcessFileName(const std::string& input) override;
    bool ProcessFile(const std::string& filePath, Bytes& bytes) override;
    std::optional<std::string> ProcessFileContent(const std::string& input) override;
    std::optional<std::string> ProcessFileContent(Bytes& input) override;
    void ProcessBytes(Bytes& input) override;
    std::optional<std::string> ProcessFileContentWithBundleIdKey(Bytes& input) override;
    Bundle* LoadEncodeABFromStreamingAssets(const std::string& abName) override;
    uint64_t GetStreamingAssetABOffset(const std::string&) override { return m_DecryptKey.size(); }

private:
    std::string m_DecryptKey;
};

// Finds bundles that are stored one after another in a single package file.
class IAssetProcessor {
public:
    virtual ~IAssetProcessor() = default;
    virtual void Init() = 0;
    virtual uint64_t GetStreamingAssetABOffset(const std::string& abName) = 0;
    virtual std::string GetPackageFileName() = 0;
};

class AllABInPackageProcessor : public IAssetProcessor {
public:
    void Init() override;
    uint64_t GetStreamingAssetABOffset(const std::string& abName) override;
    std::string GetPackageFileName() override { return m_PackageName; }

private:
    void ReadLookup();
    std::unordered_map<std::string, uint64_t> m_ABOffsetDict;
    std::string m_PackageName;
};

}  // namespace client
