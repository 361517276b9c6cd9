// Downloads that broke off: they stay, so that the next try goes on from them, until a newer list wants another
// version.
//
//     HalfDownloads::NoteBegun(info);             // before each download
//     HalfDownloads::RemoveOutdated(newestList);
#pragma once

#include "client/assets/patch/AssetBundleInfo.h"

namespace client {

class HalfDownloads {
public:
    static void NoteBegun(const AssetBundleInfo& info);
    static void RemoveOutdated(const AssetBundleInfoList& offered);
};

}  // namespace client
