// Every packaged or downloaded file whose name or bytes may be disguised goes through the processor in
// `GamePath::fileProcessor`. The one in use changes nothing; `ObscureFileProcessor` shows the contract at work.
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

}  // namespace client
