// The story of a bundle that didn't open, for the log and for those who asked for it.
#pragma once

#include "client/assets/patch/AssetBundleInfo.h"

namespace client {

// How often each bundle's file was opened and closed, so that a report shows what is still open.
struct FileIORecord {
    int openCount = 0, closeCount = 0;

    static inline bool createFileIORecord = true;
    // Counts one opening. None while switched off.
    static FileIORecord* GetOpenCount(const std::string& filePath);
};

std::string BuildAssetBundleLoadErrorString(const std::string& prefix, const AssetBundleInfo& info,
                                            eFileLocation location, uint64_t offset, const FileIORecord* record,
                                            bool isLoadAfterDownload);

}  // namespace client
