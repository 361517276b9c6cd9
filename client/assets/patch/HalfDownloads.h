// What lies beside the files' places: downloads that broke off, so that the next try goes on from them, and whole files
// that wait for their release. They stay until no release that counts has them any more.
//
//     HalfDownloads::NoteBegun({info});           // before each download
//     StartSequence(HalfDownloads::RemoveOutdated([&] { return Releases{&offered, &whole}; }));   // a few in each frame
#pragma once

#include "client/assets/patch/AssetBundleInfo.h"
#include "engine/core/Sequence.h"

namespace client {

class HalfDownloads {
public:
    static constexpr const char* record = "begunDownloads.txt";
    // False when that can't be written.
    static bool NoteBegun(const std::vector<AssetBundleInfo>& files);
    using Releases = std::vector<const AssetBundleInfoList*>;
    // Asks again in each frame which releases count; none: nothing is removed any more.
    static Sequence RemoveOutdated(std::function<Releases()> whatCounts);
};

}  // namespace client
