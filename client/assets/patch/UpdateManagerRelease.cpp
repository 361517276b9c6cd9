// Chooses the release to use. A release is a file list with its files. Files are identified by their checksums; each is
// at its final path, or waits beside it under a temporary name. README.md explains the rules.
#include "client/assets/patch/HalfDownloads.h"
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Attempt.h"
#include "engine/files/Removing.h"

namespace client {
namespace {

// Returns an entry for a copy of this file that belongs to no known release. It is marked by the checksum -1.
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
    return KilnWebRequestFileDownloader::TemporaryPath(info.writableFilePath(), HalfDownloads::NumberOf(info));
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

// ---- choosing the release

bool UpdateManager::KeepRelease(const std::vector<std::string>& needed) {
    const auto isHere = [this](const std::string& path) {
        VerifyNow(path);
        return external_.Find(path) && !IsNeedDownload(path);
    };
    isKept_ = false;
    if (!PickRelease()) PlayWhatIsLeft();
    isKept_ = true;
    if (std::ranges::all_of(needed, isHere)) return true;
    // Some needed files are missing. Uses the files that came with the program if they contain the whole game, though
    // in an older version.
    if (!IsTrueOfBase(lastWhole_, [this](auto& info) { return internal_.Find(info.filePath) != nullptr; }))
        return false;
    folder_.Release();
    Follow(internal_);
    return std::ranges::all_of(needed, isHere);
}

// Continues with the last complete release although some of its files are damaged or missing, since the game must be
// able to start. Uses the program's own files instead if they are at least as new, if nothing of the release is left,
// or if a file is missing and no release was ever complete on this device.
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

// Uses the newest complete release. If the current release is to be kept, only its missing files are added. Two lists
// can have the same version number, because a server may withdraw single files without changing it. Then the server's
// list is preferred or, before the server has responded, the list that was in use.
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

// Returns whether the program was installed with this version of the file. The checksums must be equal, too, unless
// `info` or the program's own list has none for the file.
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

// Computes checksums on worker threads, so that choosing a release doesn't stall a frame. Files outside the base group
// are verified when they are opened, unless the table with their versions is lost.
Sequence UpdateManager::LearnWhatIsHere(const AssetBundleInfoList& release) {
    std::vector<AssetBundleInfoPtr> files;
    for (size_t i = 0; i < release.entries().size(); ++i) {
        const AssetBundleInfo& info = release.entries()[i];
        if (info.group == UpdateDefines::BASE_GROUP || GetLocalFileVersion(info.filePath) != info.version)
            files.push_back(release.At(i));
    }
    return FileSums::Learn(&sums_, std::move(files));
}

// ---- activating a release: moving its files to their final paths

// Installs a completely downloaded release: saves its file list, moves its files to their final paths, then updates the
// table of downloaded files. After an interruption, the next start finds each file at its final path or beside it, and
// continues.
bool UpdateManager::TakePlaces(AssetBundleInfoList release) {
    const bool wasHere = folder_.isTaken();
    if (!folder_.Share()) {
        LogWarning("another running client is installing an update in this folder");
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
        LogWarning("the release {} can't be installed while another client runs from this folder",
                   release.topVersion());
        return false;
    }
    const bool isKept = Attempt("saving the list of a complete release", [&] { KeepList(release); });
    const bool isIn =
        waiting.empty() || (isKept && Attempt("installing the files of an update", [&] { LetIn(waiting); }));
    folder_.Share();
    return isIn;
}

// Removes outdated downloads, but none if the server offers an older release than the newest known one: mirrors may lag
// behind.
void UpdateManager::RemoveOutdated() {
    StartSequence(HalfDownloads::RemoveOutdated([this]() -> HalfDownloads::Releases {
        if (offered_.topVersion() < oldTopVersion) return {};
        return WasAnyWhole() ? HalfDownloads::Releases{&offered_, &lastWhole_} : HalfDownloads::Releases{&offered_};
    }));
}

// Moves waiting files to their final paths. Previous files are moved aside, since their release may be used again.
// Previous files that no list contains are moved aside, too, and removed later, a few per frame, because removing a
// file can take milliseconds. Throws if another client uses the folder, since it may need the previous files, possibly
// for a release unknown to this client.
void UpdateManager::LetIn(const std::vector<AssetBundleInfoPtr>& files) {
    const bool isAlone = folder_.TakeAlone();
    std::vector<AssetBundleInfo> old;
    for (const AssetBundleInfoPtr& info : files)
        if (fs::is_regular_file(fs::symlink_status(info->writableFilePath()))) old.push_back(FindInPlaceOf(*info));
    if (!isAlone && (!old.empty() || !folder_.Share())) throw InvalidOperation("another client runs from this folder");
    const auto hasPlayed = [this](const AssetBundleInfo& info) {
        const AssetBundleInfoPtr listed = lastWhole_.Find(info.filePath);
        return listed && HalfDownloads::NumberOf(*listed) == HalfDownloads::NumberOf(info);
    };
    // If the previous files can't be recorded, for example because the disk is full, they would never be found again.
    // So those that no list contains are removed immediately. If one of them belongs to the last complete release,
    // nothing is moved, and that release stays in use.
    const bool isRecorded = old.empty() || HalfDownloads::NoteBegun(old);
    if (!isRecorded && std::ranges::any_of(old, hasPlayed))
        throw InvalidOperation("the files to be replaced can't be recorded");
    for (const AssetBundleInfo& info : old)
        isRecorded || info != Unknown(info) ? Move(info.writableFilePath(), PlaceBeside(info))
                                            : void(fs::remove(info.writableFilePath()));
    // Paths of the downloaded files that wait to be moved to their final place. Several entries may have the same path:
    // bundles with equal contents, whose names differ only in the extension, are downloaded once.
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
        if (old && HalfDownloads::NumberOf(*old) != HalfDownloads::NumberOf(info) && IsInPlace(*old)) return *old;
    }
    return Unknown(info);
}

bool UpdateManager::TakePlace(const AssetBundleInfo& info) {
    if (!IsBeside(info)) return false;
    const bool isIn =
        Attempt("installing a file of an update", [&] { LetIn({std::make_shared<AssetBundleInfo>(info)}); });
    folder_.Share();
    Attempt("removing a file that isn't in any list", [&] { fs::remove(PlaceBeside(Unknown(info))); });
    return isIn;
}

// Makes `release` the current list and updates the table of downloaded files. Files of the base group whose checksum is
// wrong are recorded as damaged; other files are verified when they are opened. `isWhole`: the files of the base group
// have just been verified, so they aren't checked again.
void UpdateManager::Follow(const AssetBundleInfoList& release, bool isWhole) {
    if (&release.entries() != &external_.entries()) m_ServerAssetBundleGroupExternal.clear();
    external_ = release;
    LocalVersionTable table = m_LocalVersion;
    const auto isGone = [&](const std::string& path, int64_t wanted) {
        const int64_t size = SizeOf(WritableBundlePath(path));
        if (size > 0 && (wanted == 0 || size == wanted)) return false;
        LogWarning("the downloaded {} is missing or incomplete", path);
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
