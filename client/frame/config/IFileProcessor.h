// Translates the names and contents of packaged and downloaded files, which a game may store obscured. The client uses
// the processor in `GamePath::fileProcessor`. The default one changes nothing; `ObscureFileProcessor` is an example
// that does.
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
    // Return the stored name of a file whose name is hashed with the processor's key, or with the application's
    // identifier.
    virtual std::string MD5HashFileName(const std::string& input) = 0;
    virtual std::string MD5HashFileNameWithBundleId(const std::string& input) = 0;
    // Returns the stored name of a packaged file.
    virtual std::string ProcessFileName(const std::string& input) = 0;
    // Reads a file and decodes it. Returns false if there is no such file.
    virtual bool ProcessFile(const std::string& filePath, Bytes& bytes) = 0;
    // Return the decoded text, or null if there are no bytes.
    virtual std::optional<std::string> ProcessFileContent(const std::string& input) = 0;
    virtual std::optional<std::string> ProcessFileContent(Bytes& input) = 0;
    virtual void ProcessBytes(Bytes& input) = 0;
    virtual std::optional<std::string> ProcessFileContentWithBundleIdKey(Bytes& input) = 0;
    // Opens a bundle that ships with the program. Returns null if that fails.
    virtual Bundle* LoadEncodeABFromStreamingAssets(const std::string& abName) = 0;
    // Returns the offset at which a shipped bundle begins inside its stored file.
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
