// Which release plays. A release is a list with its files: each file is known by its bytes, and lies in its place or waits
// beside it. README.md tells the rule.
#include "client/assets/patch/HalfDownloads.h"
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Attempt.h"
#include "engine/files/Removing.h"

namespace client {
namespace {

// For a file that no list knows.
AssetBundleInfo Unknown(const AssetBundleInfo& info) {
    return {.filePath = info.filePath, .crc = -1};
}

template <class Test>
bool IsTrueOfBase(const AssetBundleInfoList& release, Test test) {
    return !release.entries().empty() && std::ranges::all_of(release.entries(), [&](const AssetBundleInfo& info) {
        return info.group != UpdateDefines::BASE_GROUP || test(info);
    });
}

std::string PlaceBeside(const AssetBundleInfo& info) {
    return KilnWebRequestFileDownloader::TemporaryPath(info.writableFilePath(), info.crc);
}

void Move(const std::string& from, const std::string& to) {
    MakeWayFor(to);
    fs::rename(from, to);
}

int64_t SizeOf(const std::string& file) {
    std::error_code missing;
    const auto size = int64_t(fs::file_size(file, missing));
    return missing ? -1 : size;
}

}  // namespace

// ---- the choice

bool UpdateManager::KeepRelease(const std::vector<std::string>& needed) {
    const auto isHere = [this](const std::string& path) {
        VerifyNow(path);
        return external_.Find(path) && !IsNeedDownload(path);
    };
    isKept_ = false;
    if (!PickRelease()) PlayWhatIsLeft();
    isKept_ = true;
    if (std::ranges::all_of(needed, isHere)) return true;
    // The program may bring the whole game, if an older one.
    if (!IsTrueOfBase(lastWhole_, [this](auto& info) { return internal_.Find(info.filePath) != nullptr; }))
        return false;
    folder_.Release();
    Follow(internal_);
    return std::ranges::all_of(needed, isHere);
}

// Files that are damaged or gone keep nobody out. Of a release that has never been whole none may be. Who has a new program
// that brings the whole game needs none of them.
void UpdateManager::PlayWhatIsLeft() {
    const auto isInProgram = [this](const AssetBundleInfo& info) {
        const AssetBundleInfoPtr own = internal_.Find(info.filePath);
        return own && own->version >= info.version;
    };
    const bool wasWhole = WasAnyWhole(), isBrought = IsTrueOfBase(lastWhole_, isInProgram);
    bool isLeft = false, isAnyGone = false;
    for (const AssetBundleInfo& info : lastWhole_.entries()) {
        if (isBrought || info.group != UpdateDefines::BASE_GROUP || IsShipped(info)) continue;
        const bool isHere =
            IsInPlace(info) || (wasWhole && TakePlace(info)) || SizeOf(info.writableFilePath()) == info.fileSize;
        (isHere ? isLeft : isAnyGone) = true;
    }
    isLeft = isLeft && (wasWhole || !isAnyGone) && folder_.Share();
    if (!isLeft) folder_.Release();
    Follow(isLeft ? lastWhole_ : internal_);
}

// The newest one that is whole. Who plays already gets what his own lacked, and no files of another. A server that takes
// back a single file keeps its number: of two such lists the server's counts, and until it has answered the one that played.
bool UpdateManager::PickRelease() {
    if (isKept_) return TakePlaces(external_);
    std::vector releases{offered_, lastWhole_};
    if (offered_.topVersion() + int(isFromServer_) <= lastWhole_.topVersion()) std::swap(releases[0], releases[1]);
    return std::ranges::any_of(releases, [this](const auto& each) { return TakePlaces(each); });
}

bool UpdateManager::IsWhole(const AssetBundleInfoList& release) {
    return IsTrueOfBase(
        release, [this](const AssetBundleInfo& info) { return IsShipped(info) || IsInPlace(info) || IsBeside(info); });
}

// Lists may have no checksums: then the version decides.
bool UpdateManager::IsShipped(const AssetBundleInfo& info) const {
    const AssetBundleInfoPtr builtIn = internal_.Find(info.filePath);
    const auto isSameSum = [&] { return builtIn->crc == 0 || info.crc == 0 || builtIn->crc == info.crc; };
    return builtIn && builtIn->version == info.version && isSameSum();
}

bool UpdateManager::IsInPlace(const AssetBundleInfo& info) {
    return (FileSums::CanTest(info) || GetLocalFileVersion(info.filePath) == info.version) &&
           sums_.Match(info.writableFilePath(), info);
}

bool UpdateManager::IsBeside(const AssetBundleInfo& info) {
    return info.group == UpdateDefines::BASE_GROUP && sums_.Match(PlaceBeside(info), info);
}

bool UpdateManager::HasArrived(const AssetBundleInfo& info) {
    FileAssetInfo local;
    return (GetLocalFile(info.filePath, local) != eFileLocation::eRemoteServer && local.version == info.version) ||
           IsBeside(info);
}

// On workers, so that the choice costs no frame. Files of further groups are read before they open, unless the table that
// tells their versions is lost.
Sequence UpdateManager::LearnWhatIsHere(const AssetBundleInfoList& release) {
    std::vector<AssetBundleInfoPtr> files;
    for (size_t i = 0; i < release.entries().size(); ++i) {
        const AssetBundleInfo& info = release.entries()[i];
        if (info.group == UpdateDefines::BASE_GROUP || GetLocalFileVersion(info.filePath) != info.version)
            files.push_back(release.At(i));
    }
    return FileSums::Learn(&sums_, std::move(files));
}

// ---- its files take their places

// List, files, table: whatever interrupts this, the next start finds each file in its place or beside it, and goes on.
bool UpdateManager::TakePlaces(AssetBundleInfoList release) {
    const bool wasHere = folder_.isTaken();
    if (!folder_.Share()) {
        LogWarning("somebody else just changes what plays from this folder");
        return false;
    }
    std::vector<AssetBundleInfoPtr> waiting;
    const bool isWhole = IsTrueOfBase(release, [&](const AssetBundleInfo& info) {
        if (IsShipped(info) || IsInPlace(info)) return true;
        if (IsBeside(info)) waiting.push_back(release.Find(info.filePath));
        return !waiting.empty() && waiting.back()->filePath == info.filePath;
    });
    if (!isWhole || !Settle(release, waiting)) {
        if (!wasHere) folder_.Release();
        return false;
    }
    lastWhole_ = release;
    Follow(release, true);
    if (!waiting.empty()) RemoveOutdated();
    return true;
}

bool UpdateManager::Settle(const AssetBundleInfoList& release, const std::vector<AssetBundleInfoPtr>& waiting) {
    if (!waiting.empty() && !folder_.TakeAlone()) {
        LogWarning("the release {} waits until nobody else plays from this folder", release.topVersion());
        return false;
    }
    const bool isKept = Attempt("list of a whole release", [&] { KeepList(release); });
    const bool isIn = waiting.empty() || (isKept && Attempt("the files of an update", [&] { LetIn(waiting); }));
    folder_.Share();
    return isIn;
}

// Of a newer release than the server offers something may still be wanted: mirrors lag behind.
void UpdateManager::RemoveOutdated() {
    StartSequence(HalfDownloads::RemoveOutdated([this]() -> HalfDownloads::Releases {
        if (offered_.topVersion() < oldTopVersion) return {};
        return WasAnyWhole() ? HalfDownloads::Releases{&offered_, &lastWhole_} : HalfDownloads::Releases{&offered_};
    }));
}

// What stands there steps aside, since its release may play again. What no list knows goes later with all that is outdated,
// a few in each frame: a disk takes milliseconds to remove one. Somebody else may play with it, also with a release that
// nobody here has heard of.
void UpdateManager::LetIn(const std::vector<AssetBundleInfoPtr>& files) {
    const bool isAlone = folder_.TakeAlone();
    std::vector<AssetBundleInfo> old;
    for (const AssetBundleInfoPtr& info : files)
        if (fs::is_regular_file(fs::symlink_status(info->writableFilePath()))) old.push_back(FindInPlaceOf(*info));
    if (!isAlone && (!old.empty() || !folder_.Share())) throw InvalidOperation("somebody else plays from this folder");
    const auto hasPlayed = [this](const AssetBundleInfo& info) {
        const AssetBundleInfoPtr listed = lastWhole_.Find(info.filePath);
        return listed && listed->crc == info.crc;
    };
    // On a full disk what plays stays. What no list knows goes at once: without a record nobody would find it.
    const bool isRecorded = old.empty() || HalfDownloads::NoteBegun(old);
    if (!isRecorded && std::ranges::any_of(old, hasPlayed))
        throw InvalidOperation("what steps aside can't be recorded");
    for (const AssetBundleInfo& info : old)
        isRecorded || info != Unknown(info) ? Move(info.writableFilePath(), PlaceBeside(info))
                                            : void(fs::remove(info.writableFilePath()));
    // Two with the same bytes, whose names differ in the ending only, wait as one.
    std::multiset<std::string> waiting;
    for (const AssetBundleInfoPtr& info : files) waiting.insert(PlaceBeside(*info));
    for (const AssetBundleInfoPtr& info : files) {
        const std::string from = PlaceBeside(*info), to = info->writableFilePath();
        waiting.erase(waiting.find(from));
        MakeWayFor(to);
        waiting.contains(from) ? void(fs::copy_file(from, to)) : fs::rename(from, to);
    }
}

AssetBundleInfo UpdateManager::FindInPlaceOf(const AssetBundleInfo& info) {
    for (const AssetBundleInfoList* release : {&offered_, &lastWhole_}) {
        const AssetBundleInfoPtr old = release->Find(info.filePath);
        if (old && old->crc != info.crc && IsInPlace(*old)) return *old;
    }
    return Unknown(info);
}

bool UpdateManager::TakePlace(const AssetBundleInfo& info) {
    if (!IsBeside(info)) return false;
    const bool isIn = Attempt("a file of an update", [&] { LetIn({std::make_shared<AssetBundleInfo>(info)}); });
    folder_.Share();
    Attempt("a file of no list", [&] { fs::remove(PlaceBeside(Unknown(info))); });
    return isIn;
}

// From here on this list counts. The table tells which of its files stand in their places; the bytes decide, but for
// those of further groups, which are read before they open. Of a whole release they have just been looked at.
void UpdateManager::Follow(const AssetBundleInfoList& release, bool isWhole) {
    if (&release.entries() != &external_.entries()) m_ServerAssetBundleGroupExternal.clear();
    external_ = release;
    LocalVersionTable table = m_LocalVersion;
    const auto isGone = [&](const std::string& path, int64_t wanted) {
        const int64_t size = SizeOf(WritableBundlePath(path));
        if (size > 0 && (wanted == 0 || size == wanted)) return false;
        LogWarning("the downloaded {} is gone or cut", path);
        return table.Remove(path);
    };
    for (auto& [path, local] : m_LocalVersion) {
        const AssetBundleInfoPtr info = release.Find(path);
        if (!info || info->version != local.version) isGone(path, 0);
    }
    for (const AssetBundleInfo& info : release.entries()) {
        const FileAssetInfo* local = table.Find(info.filePath);
        const bool isRecorded = local && local->version == info.version,
                   isBase = info.group == UpdateDefines::BASE_GROUP;
        const bool isInPlace = isWhole && isBase && !IsShipped(info);
        if (isInPlace || ((isBase || !isRecorded) && IsInPlace(info)))
            table[info.filePath] = {info.version, info.group};
        else if (isRecorded && !isGone(info.filePath, info.fileSize) && isBase)
            table[info.filePath].version = FileAssetInfo::damaged;
    }
    if (table == m_LocalVersion) return;
    m_LocalVersion = std::move(table);
    SaveLocalVersionFile();
}

}  // namespace client
