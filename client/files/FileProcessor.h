// Every packaged or downloaded file whose name or bytes may be disguised goes through the processor in
// `GamePath::fileProcessor`. The one in use changes nothing; the second shows the contract at work.
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace engine {
class Bundle;
}

namespace client {

class IFileProcessor {
public:
    virtual ~IFileProcessor() = default;

    virtual void Init(const std::string& key) = 0;
    // The stored names of files whose names are hashed with the processor's key, or with the application's identifier.
    virtual std::string MD5HashFileName(const std::string& input) = 0;
    virtual std::string MD5HashFileNameWithBundleId(const std::string& input) = 0;
    // The stored name of a packaged file.
    virtual std::string ProcessFileName(const std::string& input) = 0;
    // The usable bytes of a file; false when there is no such file.
    virtual bool ProcessFile(const std::string& filePath, Bytes& bytes) = 0;
    // Usable text; none for no bytes.
    virtual std::optional<std::string> ProcessFileContent(const std::string& input) = 0;
    virtual std::optional<std::string> ProcessFileContent(Bytes& input) = 0;
    virtual void ProcessBytes(Bytes& input) = 0;
    virtual std::optional<std::string> ProcessFileContentWithBundleIdKey(Bytes& input) = 0;
    // Opens a bundle that came with the program; none when it can't be opened.
    virtual Bundle* LoadEncodeABFromStreamingAssets(const std::string& abName) = 0;
    // Where a built-in bundle begins inside its stored file.
    virtual uint64_t GetStreamingAssetABOffset(const std::string& abName) = 0;
};

class DefaultFileProcessor : public IFileProcessor {
public:
    void Init(const std::string&) override {}
    std::string MD5HashFileName(const std::string& input) override { return input; }
    std::string MD5HashFileNameWithBundleId(const std::string& input) override { return input; }
    std::string ProcessFileName(const std::string& input) override { return input; }
    bool ProcessFile(const std::string& filePath, Bytes& bytes) override;
    std::optional<std::string> ProcessFileContent(const std::string& input) override { return input; }
    std::optional<std::string> ProcessFileContent(Bytes& input) override;
    void ProcessBytes(Bytes&) override {}
    std::optional<std::string> ProcessFileContentWithBundleIdKey(Bytes& input) override;
    Bundle* LoadEncodeABFromStreamingAssets(const std::string& abName) override;
    uint64_t GetStreamingAssetABOffset(const std::string&) override { return 0; }
};

// Names by table and hash, contents by a cycled XOR with the key that `Init` receives.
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
