// Stores the list of the last complete release. There are two copies, since the files are useless without the list.
// Each copy ends with a checksum, since a flipped bit could turn it into the list of another release.
#include "client/assets/patch/UpdateManager.h"
#include "engine/core/Attempt.h"
#include "engine/files/Checksum.h"
#include "engine/files/Removing.h"

namespace client {
namespace {

std::array<std::string, 2> StoredLists() {
    return {JoinPath(GamePath::writableAssetBundlePath, "assetbundleServerInfo.before.bytes"),
            JoinPath(GamePath::writableAssetBundlePath, "assetbundleServerInfo.before.copy.bytes")};
}

Bytes WithSum(Bytes list) {
    const uint32_t sum = Crc32(list);
    for (int shift = 0; shift < 32; shift += 8) list.push_back(uint8_t(sum >> shift));
    return list;
}

AssetBundleInfoList ReadStoredList(const std::string& path) {
    const Bytes bytes = ReadFile(path);
    AssetBundleInfoList list = AssetBundleInfoList::Read(bytes, path);
    // Lists written by older clients have no checksum.
    if (bytes != WithSum(list.Write()) && bytes != list.Write()) throw FormatError(path + " is damaged");
    return list;
}

}  // namespace

bool UpdateManager::WasAnyWhole() {
    return std::ranges::any_of(StoredLists(), [](const std::string& path) { return fs::exists(path); });
}

// Reads two lists: that of the last complete release, which is stored twice, and the one that the server offered last,
// which is stored as received, without a checksum of its own. The offered release may be complete, too, and only wait
// to be activated. If its activation was interrupted, its list may have replaced only one of the two stored copies.
Sequence UpdateManager::ReadReleases() {
    Attempt("checksums of downloads", [this] { sums_.Load(); });
    lastWhole_ = {};
    isFromServer_ = isKept_ = false;
    offered_ = ReadResourceInfoListExternal();
    for (const std::string& path : StoredLists())
        if ((lastWhole_.entries().empty() || lastWhole_.topVersion() == offered_.topVersion()) &&
            fs::is_regular_file(path))
            Attempt("list of the last release", [&] { lastWhole_ = ReadStoredList(path); });
    const bool hasSum = !lastWhole_.entries().empty() || !sums_.isEmpty();
    if (hasSum && !sums_.IsUnchanged(AbsoluteServerABInfoFileExternal())) {
        offered_ = {};
        oldTopVersion = std::max(internal_.topVersion(), lastWhole_.topVersion());
        // records the checksum of the offered list, since older clients stored the list without one
    } else if (!offered_.entries().empty()) {
        sums_.Note(AbsoluteServerABInfoFileExternal(), Crc32OfFile(AbsoluteServerABInfoFileExternal()));
    }
    if (lastWhole_.entries().empty()) lastWhole_ = offered_;
    co_await LearnWhatIsHere(lastWhole_);
    co_await LearnWhatIsHere(offered_);
}

void UpdateManager::ForgetReleases() {
    offered_ = lastWhole_ = {};
    for (const std::string& path : StoredLists()) fs::remove_all(path);
}

void UpdateManager::KeepList(const AssetBundleInfoList& release) const {
    const Bytes bytes = WithSum(release.Write());
    for (const std::string& path : StoredLists()) {
        if (fs::is_regular_file(path) && ReadFile(path) == bytes) continue;
        MakeWayFor(path);
        WriteAtomically(path, bytes);
    }
}

}  // namespace client
