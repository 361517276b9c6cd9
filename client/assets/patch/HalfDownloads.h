// What lies beside the files' places: downloads that broke off, so that the next try goes on from them, and whole files
// that wait for their release. They stay until no release that counts has them any more.
//
//     HalfDownloads::NoteBegun(info);             // before each download
//     HalfDownloads::RemoveOutdated({&offered, &whole});
#pragma once

#include "client/assets/patch/AssetBundleInfo.h"

namespace client {

class HalfDownloads {
public:
    static void NoteBegun(const AssetBundleInfo& info);
    using Releases = std::vector<const AssetBundleInfoList*>;
    static void RemoveOutdated(const Releases& releases);
};

}  // namespace client
