#include "client/assets/patch/UpdateManager.h"

#include "client/assets/patch/HalfDownloads.h"
#include "client/assets/patch/WWWRequest.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Time.h"
#include "engine/files/Removing.h"
#include "engine/text/Text.h"

namespace client {

std::string UpdateManager::AbsoluteLocalABInfoFile() {
    return JoinPath(GamePath::writableAssetBundlePath, UpdateDefines::local_filename);
}
std::string UpdateManager::AbsoluteServerABInfoFileExternal() {
    return JoinPath(GamePath::writableAssetBundlePath, UpdateDefines::server_filename);
}
std::string UpdateManager::AbsoluteServerABInfoFileInternal() {
    return JoinPath(GamePath::streamingAssetsAssetBundleUrl, UpdateDefines::server_filename);
}

Sequence UpdateManager::Initialize() {
    co_await ReadResourceInfoListInternal(false);
    co_await NextFrame();
    // Another client may be changing the files in use, which doesn't take long.
    for (const double end = Time::realTime() + 5; !folder_.Share() && Time::realTime() < end;) co_await NextFrame();
    if (!LoadLocalVersionFile(AbsoluteLocalABInfoFile(), m_LocalVersion)) CreateLocalVersionFile();
    ReadWhatNeedsRestart();
    co_await ReadReleases();
    if (PickRelease()) co_return;
    folder_.Release();
    // No release is complete. Use the server's latest file list, otherwise the one of the last complete release or of
    // the program, so that the missing files are downloaded.
    Follow(!offered_.entries().empty() ? offered_ : !lastWhole_.entries().empty() ? lastWhole_ : internal_);
}

int64_t UpdateManager::GetFileSize(std::string_view path) const {
    AssetBundleInfoPtr info = external_.Find(path);
    return info ? info->fileSize : 0;
}

std::optional<int> UpdateManager::GetLocalFileVersion(std::string_view path) const {
    const FileAssetInfo* local = m_LocalVersion.Find(path);
    return local ? std::optional(local->version) : std::nullopt;
}

// Throws if a download to this path would replace one of the game's own files. This is also the case if the path is a
// folder that contains such a file, or lies below such a file. The comparison is case-insensitive, as in some file
// systems.
void UpdateManager::RefuseOwnFile(const std::string& target) const {
    const std::string name = WithoutLastSlash(fs::path(target).lexically_normal())
                                 .lexically_relative(GamePath::writableAssetBundlePath)
                                 .string();
    const auto isIt = [&](std::string_view own) {
        const std::string_view asked = name;
        const size_t common = std::min(own.size(), asked.size());
        const std::string_view rest = (own.size() > common ? own : asked).substr(common);
        return (rest.empty() || rest[0] == '/') && EqualsIgnoreCase(own.substr(0, common), asked.substr(0, common));
    };
    constexpr std::array records{UpdateDefines::local_filename, FileSums::record, HalfDownloads::record};
    bool isOwn = std::ranges::any_of(records, isIt) || ToLower(name).starts_with("assetbundleserverinfo") ||
                 // the path is the bundle folder itself or a folder above it
                 (!name.empty() && name.find_first_not_of("./") == name.npos);
    for (const AssetBundleInfoList* list : {&internal_, &external_, &offered_, &lastWhole_})
        isOwn = isOwn || std::ranges::any_of(list->entries(), isIt, &AssetBundleInfo::filePath);
    if (isOwn)
        throw BadArgument(
            fmt::format("{} is one of the client's own files, which a download must not replace", target));
}

void UpdateManager::SetCDNBaseURL(const std::string& url) {
    m_CDNURL = url;
    if (url.empty()) {
        m_CDNURL = GamePath::streamingAssetsAssetBundlePath;
        LogWarning("SetCDNBaseURL input url is empty redirect to {}", m_CDNURL);
    }
    if (m_CDNURL.ends_with('/')) m_CDNURL.pop_back();
}

std::string UpdateManager::MakeDownloadURL(const AssetBundleInfo& info) const {
    return fmt::format("{}/{}/{}", m_CDNURL, info.version, info.filePath);
}

std::string UpdateManager::GetDownloadURL(std::string_view path) const {
    AssetBundleInfoPtr info = external_.Find(path);
    return info ? MakeDownloadURL(*info) : "";
}

void UpdateManager::DownloadCDNData(const std::string& serverURL,
                                    const std::optional<std::vector<std::string>>& arguments,
                                    std::function<void(const std::string&, const std::string&)> callback) {
    auto answer = [callback = std::move(callback)](const std::string& text, const std::string& error) {
        if (callback) callback(error, text);
    };
    std::optional<WWWRequest::Fields> form;
    if (arguments) form.emplace();
    for (size_t i = 0; form && i + 1 < arguments->size(); i += 2)
        form->emplace_back((*arguments)[i], (*arguments)[i + 1]);
    WWWRequest::Instance()->HttpsRequest(serverURL, form, answer);
}

}  // namespace client
