// Disguised files: their names by table and hash, their contents by a key.
#pragma once

#include "client/frame/config/IFileProcessor.h"

namespace client {

// Contents by a cycled XOR with the key that `Init` receives.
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

// Logical to stored file names.
class FileNameTranslator {
public:
    static inline bool isMakeMD5Hash = true;
    static inline std::string fileLookupName = "lookupName.bytes";
    static inline std::string encoderKey;

    static std::string MD5Hash(const std::string& file);
    static std::string MD5HashWithBundleId(const std::string& file);
    static std::string GenMD5(const std::string& key, const std::string& file);
    static std::string GenMD5(const std::string& file) { return GenMD5(encoderKey, file); }
    static std::string MD5Security(const std::string& text);
    static std::string GetEncryptionKey();

    // Reads the table of names through the active processor.
    static void Initialize();
    // The name itself when the table doesn't have it.
    static std::string Translate(const std::string& input);
    static bool TryTranslate(const std::string& input, std::string& value);

private:
    static std::unordered_map<std::string, std::string>& s_FileLookup();
};

// Bundles that lie one behind the other in one package file.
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
