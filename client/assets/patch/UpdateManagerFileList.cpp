// Reads the lists of all game files, the program's own and the server's, and processes new lists from the server.
#include "client/assets/patch/KilnWebRequestFileDownloader.h"
#include "client/assets/patch/LatestList.h"
#include "client/assets/patch/UpdateDefines.h"
#include "client/assets/patch/UpdateManager.h"
#include "client/files/FileHelper.h"
#include "client/files/FileProcessor.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/log/GameLogger.h"
#include "engine/core/Attempt.h"
#include "engine/files/Checksum.h"

namespace client {
namespace {

AssetBundleInfoList ReadAssetbundleInfoList(ByteView bytes, const std::string& name) {
    AssetBundleInfoList list = AssetBundleInfoList::Read(bytes, name);
    LogUpdate("ReadAssetbundleInfoList count:{}", list.entries().size());
    LogUpdate("ReadAssetbundleInfoList top version {}\r\n{}", list.topVersion(), list.header());
    return list;
}

void WriteJsonCopy(const std::string& path, const AssetBundleInfoList& list) {
    if (UpdateDefines::IsSaveAsJson) Attempt(path, [&] { WriteAtomically(path, list.ToJson()); });
}

// Returns whether the server has refused to continue a list at this position, or continues it at another one.
bool IsRangeWrong(const WebRequest& request) {
    return request.status() == 416 || (request.status() == 206 && request.result() == WebResult::DataProcessingError);
}

}  // namespace

Sequence UpdateManager::ReadResourceInfoListInternal(bool copyToExternal) {
    const std::string url = JoinPath(GamePath::streamingAssetsAssetBundleUrl,
                                     GamePath::fileProcessor->ProcessFileName(UpdateDefines::server_filename));
    WebRequest request = WebRequest::Get(url);
    request.SetTimeout(UpdateDefines::downloadFileListManifestTimeout);
    request.Send();
    co_await request;

    std::string error;
    if (UpdateDefines::IsKilnWebRequestFinishOK(request, url, error, false, true)) {
        try {
            Bytes bytes = ToBytes(request.content());
            GamePath::fileProcessor->ProcessBytes(bytes);
            internal_ = ReadAssetbundleInfoList(bytes, url);
            oldTopVersion = internal_.topVersion();
            if (copyToExternal) {
                WriteAtomically(AbsoluteServerABInfoFileExternal(), bytes);
                WriteJsonCopy(AbsoluteServerABInfoFileExternal() + ".Internal.WriteAssetbundleInfoListBytes.json",
                              internal_);
            }
        } catch (const std::exception& e) {
            error = e.what();
            GameLogger::ShowErrorBox(error, "", LogType::Exception);
        }
    } else {
        GameLogger::ShowErrorBox(error, "", LogType::Error);
    }
    if (!error.empty()) throw Failure("ReadResourceInfoListInternal error-> " + url + " : " + error);
}

// Reads the list that was last downloaded from the server. Returns an empty list if nothing has been downloaded yet:
// the file then is a copy of the program's own list, made by the installation.
AssetBundleInfoList UpdateManager::ReadResourceInfoListExternal() {
    const std::string path = AbsoluteServerABInfoFileExternal();
    if (fs::exists(path)) {
        try {
            AssetBundleInfoList list = ReadAssetbundleInfoList(ReadFile(path), path);
            oldTopVersion = list.topVersion();
            WriteJsonCopy(path + ".ReadResourceInfoListExternal.json", list);
            const bool isOwn = std::ranges::all_of(list.entries(), [this](auto& info) { return IsShipped(info); });
            return isOwn ? AssetBundleInfoList() : list;
        } catch (const std::exception& e) {
            LogException(e, "ReadResourceInfoListExternal");
            LogError("ReadResourceInfoListExternal Failed try to load from Internal");
            std::error_code stays;
            fs::remove_all(path, stays);  // errors are ignored, since the folder may be read-only
        }
    }
    AppDataModel::SetVersionJsonByKey(AppDataModel::INSTALL_FLAG_KEY, 1);
    return {};
}

void UpdateManager::DownloadFileListManifest(const std::string& url, const std::string& md5, ListCallback callback) {
    StartSequence(DownloadList(url, md5, std::move(callback)));
}

Sequence UpdateManager::DownloadList(std::string url, std::string md5, ListCallback callback) {
    std::optional<LatestList> latest(md5);
    Bytes bytes = latest->Read();
    std::string computed = UpdateDefines::MD5ComputeHash(bytes);
    // If the part from an earlier attempt turns out to be useless, the whole list is downloaded.
    for (bool isContinued = true; isContinued && computed != md5;) {
        WebRequest request = WebRequest::Get(url);
        request.SetTimeout(UpdateDefines::downloadFileListManifestTimeout);
        request.SetStallTimeout(KilnWebRequestFileDownloader::stallTimeout);
        request.DemandHttps();
        isContinued = latest->Continue(request);
        request.Send();
        co_await request;
        NoteAnswer(UpdateDefines::server_filename, request.hasStalled());

        std::string error;
        if (UpdateDefines::IsKilnWebRequestFinishOK(request, std::string(WithoutQuery(url)), error, false, true)) {
            bytes = latest->Take(request);
            computed = UpdateDefines::MD5ComputeHash(bytes);
        } else if (!isContinued || !IsRangeWrong(request)) {
            callback(error, -1);
            co_return;
        }
        if (computed != md5) latest->Clear();
    }
    latest.reset();  // other clients may use the file now
    if (!md5.empty() && md5 != computed) {
        LogError("ServerAssetBundleListCrc Miss Match = {} {}", md5, computed);
        callback("", -1);
        co_return;
    }
    co_await OnDownloadFileListManifest(std::move(bytes), std::move(callback));
}

Sequence UpdateManager::OnDownloadFileListManifest(Bytes bytes, ListCallback callback) {
    LogUpdate("UFDL.FileListManifest");
    std::string error;
    try {
        AssetBundleInfoList fresh = ReadAssetbundleInfoList(bytes, UpdateDefines::server_filename);
        co_await LearnWhatIsHere(fresh);
        if (fresh.topVersion() > oldTopVersion) {
            WriteAtomically(AbsoluteServerABInfoFileExternal(), bytes);
            sums_.Note(AbsoluteServerABInfoFileExternal(), Crc32(bytes));
            oldTopVersion = fresh.topVersion();
            WriteJsonCopy(AbsoluteServerABInfoFileExternal() + ".External.WriteAssetbundleInfoListBytes.json", fresh);
        }
        offered_ = std::move(fresh);
        isFromServer_ = true;
        isKept_ = false;
        RemoveOutdated();
        // Each step checks thousands of files, so it gets a frame of its own.
        co_await NextFrame();
        const bool isAnyWhole = PickRelease();
        co_await NextFrame();
        if (isAnyWhole && external_.topVersion() > offered_.topVersion())
            LogWarning(
                "the server offers the release {}, but the newer release {} is complete on this device and stays in "
                "use",
                offered_.topVersion(), external_.topVersion());
        else if (&external_.entries() != &offered_.entries())
            Follow(offered_);
        co_await NextFrame();
    } catch (const std::exception& e) {
        error = e.what();
    }
    callback(error, error.empty() ? external_.topVersion() : -1);
}

}  // namespace client
