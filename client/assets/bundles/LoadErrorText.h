// Builds the error message for a bundle that can't be opened, for the log and for the callers.
#pragma once

#include "client/assets/patch/AssetBundleInfo.h"

namespace client {

// Counts how often each bundle file was opened and closed, so that error messages show whether it is still open.
struct FileIORecord {
    int openCount = 0, closeCount = 0;

    static inline bool createFileIORecord = true;
    // Counts one opening of a file and returns the file's record. Returns null if counting is disabled.
    static FileIORecord* GetOpenCount(const std::string& filePath);
};

std::string BuildAssetBundleLoadErrorString(const std::string& prefix, const AssetBundleInfo& info,
                                            eFileLocation location, uint64_t offset, const FileIORecord* record,
                                            bool isLoadAfterDownload);

}  // namespace client
