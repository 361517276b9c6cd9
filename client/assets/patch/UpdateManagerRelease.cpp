// An update counts once it is whole. Its files wait beside those that play until none of the base group is missing;
// then all of them take their places. Until then the release before it plays, if the scripts let the player in.
#include "client/assets/patch/UpdateManager.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Attempt.h"
#include "engine/files/Files.h"

namespace client {
namespace {

template <class Test>
bool IsWhole(const AssetBundleInfoList& release, Test isHere) {
    return std::ranges::all_of(release.entries(), [&](const AssetBundleInfo& info) {
        return info.group != UpdateDefines::BASE_GROUP || isHere(info);
    });
}

std::string ListOfReleaseBefore() {
    return JoinPath(GamePath::writableAssetBundlePath, "assetbundleServerInfo.before.bytes");
}

}  // namespace

bool UpdateManager::HasArrived(const AssetBundleInfo& info) const {
    FileAssetInfo local;
    return next_.Has(info) ||
           (GetLocalFile(info.filePath, local) != eFileLocation::eRemoteServer && local.version >= info.version);
}

bool UpdateManager::TakeAtOnce(const AssetBundleInfo& info) {
    if (!next_.Has(info) || !Attempt("a file of an update", [&] { next_.TakePlace(info); })) return false;
    UpdateLocalFileVersion(info);
    return true;
}

// The table goes first: from then on all of them count, and whatever interrupts the moves, the next start goes on.
void UpdateManager::TakeInNextRelease() {
    if (next_.files().empty()) return;
    const bool isWhole = IsWhole(external_, [this](const AssetBundleInfo& info) { return HasArrived(info); });
    if (isWhole) {
        LocalVersionTable table = m_LocalVersion;
        for (auto& [path, info] : next_.files())
            if (AssetBundleInfoPtr listed = external_.Find(path); listed && next_.Has(*listed))
                table[path] = {info.version, info.group};
        client::SaveLocalVersionFile(AbsoluteLocalABInfoFile(), table);
        m_LocalVersion = std::move(table);
    }
    bool isAnyLeft = false;
    for (auto& [path, info] : std::map(next_.files())) {
        if (GetLocalFileVersion(path) != info.version) continue;
        isWhole_.erase(path);
        if (Attempt("a file of an update", [&] { next_.TakePlace(info); })) continue;
        m_LocalVersion.Remove(path);  // else half a release would play
        isAnyLeft = true;
    }
    if (isAnyLeft) SaveLocalVersionFile();
    if (isWhole) Attempt("list of a whole release", [this] { KeepListOfWholeRelease(); });
}

bool UpdateManager::IsNewestWhole() const {
    return IsWhole(external_, [this](const AssetBundleInfo& info) { return !IsNeedDownload(info.filePath); });
}

// The newest list on the disk may be that of a release of which nothing has come yet.
void UpdateManager::KeepListOfWholeRelease() const {
    if (IsNewestWhole()) WriteAtomically(ListOfReleaseBefore(), external_.Write());
}

// The server may go back to the release before, or a mirror lag behind. Who has updated already keeps the newer one; where
// something of that is missing, the older one comes, and whole.
AssetBundleInfoList UpdateManager::SettleRelease(AssetBundleInfoList offered) {
    // What came with the program alone is no release.
    if (external_.topVersion() > std::max(offered.topVersion(), internal_.topVersion()) && IsNewestWhole()) {
        LogWarning("the server offers the release {}: {} is here and plays", offered.topVersion(),
                   external_.topVersion());
        return external_;
    }
    // Also when the newer one's list is gone, and only its files tell of it.
    bool isAnyNewer = false;
    for (auto& [path, local] : m_LocalVersion)
        if (AssetBundleInfoPtr info = offered.Find(path); info && info->version < local.version)
            isAnyNewer |= m_LocalVersion.Remove(path);
    if (isAnyNewer) SaveLocalVersionFile();
    return offered;
}

// Whoever makes room on the device doesn't tell us.
void UpdateManager::ForgetWhatIsGone(const AssetBundleInfoList& release) {
    bool isAnyGone = false;
    for (auto& [path, local] : m_LocalVersion) {
        std::error_code missing;
        const auto size = int64_t(fs::file_size(JoinPath(GamePath::writableAssetBundlePath, path), missing));
        const AssetBundleInfoPtr info = release.Find(path);
        const bool isCut = info && info->version == local.version && info->fileSize > 0 && size != info->fileSize;
        if (!missing && size > 0 && !isCut) continue;
        LogWarning("the downloaded {} is gone or cut", path);
        m_LocalVersion.Remove(path);
        isAnyGone = true;
    }
    if (isAnyGone) SaveLocalVersionFile();
}

bool UpdateManager::KeepRelease() {
    if (IsNewestWhole()) return true;
    AssetBundleInfoList before;
    const std::string path = ListOfReleaseBefore();
    if (!fs::exists(path) || !Attempt(path, [&] { before = AssetBundleInfoList::Read(ReadFile(path), path); }))
        return false;
    ForgetWhatIsGone(before);
    // A newer copy of one of them would be of another release.
    FileAssetInfo local;
    if (!IsWhole(before, [&](const AssetBundleInfo& info) {
            return GetLocalFile(info.filePath, local) != eFileLocation::eRemoteServer && local.version == info.version;
        }))
        return false;
    LogWarning("the release {} isn't whole: {} plays", external_.topVersion(), before.topVersion());
    external_ = std::move(before);
    m_ServerAssetBundleGroupExternal.clear();
    return true;
}

}  // namespace client
