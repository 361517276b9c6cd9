// Manages downloaded files that still have a temporary name, in the same folder as their final path: interrupted
// downloads, which the next attempt resumes, and complete files that wait for the rest of their release. They are
// removed when neither the server's latest release nor the last complete one contains them.
//
//     HalfDownloads::NoteBegun({info});           // before each download
//     StartSequence(HalfDownloads::RemoveOutdated([&] { return Releases{&offered, &whole}; }));   // a few per frame
#pragma once

#include "client/assets/patch/AssetBundleInfo.h"
#include "engine/core/Sequence.h"

namespace client {

class HalfDownloads {
public:
    static constexpr const char* record = "begunDownloads.txt";
    // Returns the number in the temporary name, which tells the versions of a file apart: the checksum or, if the list
    // has none, the version.
    static int64_t NumberOf(const AssetBundleInfo& info) { return info.crc != 0 ? info.crc : info.version; }
    // Records that these downloads begin. Returns false if the record can't be written.
    static bool NoteBegun(const std::vector<AssetBundleInfo>& files);
    using Releases = std::vector<const AssetBundleInfoList*>;
    // Removes outdated files. `whatCounts` is called in several frames and returns the releases whose files are kept;
    // an empty result ends the removal.
    static Sequence RemoveOutdated(std::function<Releases()> whatCounts);
};

}  // namespace client
