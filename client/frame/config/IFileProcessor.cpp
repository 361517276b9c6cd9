/*
 * Serves files exactly as they are stored, so names and bytes pass through unchanged, and reports
 * an absent file or an empty buffer through the return value.
 */
#include "client/frame/config/IFileProcessor.h"

#include "client/frame/config/GamePath.h"
#include "engine/content/Bundle.h"
#include "engine/files/Files.h"

namespace client {

bool DefaultFileProcessor::ProcessFile(const std::string& filePath, Bytes& bytes) {
    // Cleared first, so that a caller who reuses the buffer doesn't find the previous file's bytes
    // after a false return.
    bytes.clear();
    if (!fs::is_regular_file(filePath)) return false;
    bytes = ReadFile(filePath);
    return true;
}

std::optional<std::string> DefaultFileProcessor::ProcessFileContent(Bytes& input) {
    if (input.empty()) return std::nullopt;
    return std::string(AsText(input));
}

std::optional<std::string> DefaultFileProcessor::ProcessFileContentWithBundleIdKey(Bytes& input) {
    return ProcessFileContent(input);
}

Bundle* DefaultFileProcessor::LoadEncodeABFromStreamingAssets(const std::string& abName) {
    return Bundle::Open(JoinPath(GamePath::streamingAssetsAssetBundlePath, abName));
}

}  // namespace client
