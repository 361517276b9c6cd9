/*
 * Works out the client's folders and URLs and keeps them in static fields that other code reads
 * directly. Init derives them from the platform; RedirectToCustomLocalFilePath takes them from a
 * text file instead, falling back on platform values or those already set. Init assigns the paths
 * anew, so a first call after a redirection would discard the redirected ones. CreateWritableDir,
 * DumpPaths and GetUrl use whatever the fields hold at that moment, so they have to come after the
 * paths are set.
 */
#include "client/frame/config/GamePath.h"

#include "client/frame/base/Utility.h"
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/IFileProcessor.h"
#include "engine/core/Attempt.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/text/Text.h"

namespace client {
namespace {

// Accepts the name or the number of a mode: "DownloadGroup_1" and "2" give the same result. Text
// that is neither throws.
DownloadTestMode DownloadTestModeFrom(const std::string& text) {
    DownloadTestMode mode;
    if (boost::describe::enum_from_string(text.c_str(), mode)) return mode;
    std::optional<int> number = ParseNumber<int>(text);
    if (!number) throw FormatError(fmt::format("downloadTestMode \"{}\" is unknown", text));
    return static_cast<DownloadTestMode>(*number);
}

// Reads lines of the form key=value. "#" starts a comment.
std::map<std::string, std::string> ReadRedirects(const fs::path& path) {
    std::map<std::string, std::string> values;
    for (const std::string& raw : Split(ReadTextFile(path), '\n')) {
        std::string line(Trim(raw));
        size_t equals = line.find('=');
        if (line.starts_with('#') || equals == line.npos) continue;
        std::string value = line.substr(equals + 1);
        // The value ends at a second equals sign: "a=b=c" stores "b" under "a". Only the ends of
        // the line are trimmed, so spaces around the sign become part of key and value. If a key
        // is repeated, the last line wins.
        values[line.substr(0, equals)] = value.substr(0, value.find('='));
    }
    return values;
}

}  // namespace

// The function-local object is constructed before its address is taken and lives until the program
// ends, so the pointer needs no owner.
IFileProcessor* GamePath::fileProcessor = [] {
    static DefaultFileProcessor identity;
    return &identity;
}();

void GamePath::Init() {
    if (m_IsInit) return;
    m_IsInit = true;
    Init_Internal();
    Init_AppOptions();
}

void GamePath::Init_Internal() {
    streamingAssetsPath = Platform::shippedFiles;
    writablePath = Platform::persistentData;
    // On Android and the web, the shipped files are inside the package, and the platform returns a URL.
    bool isAddress = Platform::kind == PlatformKind::Android || Platform::kind == PlatformKind::WebGLPlayer;
    streamingAssetsUrl = isAddress ? streamingAssetsPath : "file://" + streamingAssetsPath;
    // Cuts off the last folder but keeps the slash: "/data/app/files" becomes "/data/app/".
    // Without any slash, rfind returns npos, npos + 1 wraps to 0 and the whole path is erased,
    // which the next line makes good.
    if (Platform::kind == PlatformKind::Android) writablePath.erase(writablePath.rfind('/') + 1);
    if (writablePath.empty()) writablePath = Platform::persistentData;
    writableAssetUrl = "file://" + writablePath;
    logPath = cachePath = writablePath;

    const std::string folder = "/" + Utility::GetPlatformName();
    writableAssetBundlePath = writablePath + folder;
    writableAssetBundleUrl = writableAssetUrl + folder;
    streamingAssetsAssetBundleUrl = streamingAssetsUrl + folder;
    streamingAssetsAssetBundlePath = streamingAssetsPath + folder;
}

void GamePath::Init_AppOptions() {
    const std::string key = "option.GamePath.loadDataFromLocalFilePath";
    // Without callbacks, the option only shows the value: changing it has no effect.
    AppDataModel::RegOption(key, AppOption<bool>());
    // Copies the flag as it is now. The option has no getter, so later changes to the variable
    // don't show in it.
    AppDataModel::SetOption(key, loadDataFromLocalFilePath);
}

void GamePath::CreateWritableDir() {
    fs::create_directories(writablePath);
    // Created separately because a redirection can place the bundles outside writablePath.
    fs::create_directories(writableAssetBundlePath);
}

void GamePath::DumpPaths(bool dumpToFile) {
    if (!dumpToFile) return;
    const std::string text = fmt::format(
        "writablePath: {}\nwritableAssetBundlePath: {}\nstreamingAssetsPath: {}\n"
        "streamingAssetsAssetBundlePath:{}\ncachePath: {}\n",
        writablePath, writableAssetBundlePath, streamingAssetsPath, streamingAssetsAssetBundlePath, cachePath);
    Attempt("path.txt", [&] { WriteAtomically(JoinPath(cachePath, "path.txt"), text); });
}

std::string GamePath::GetUrl(PathType pathType, const std::string& subPath) {
    switch (pathType) {
        case PathType::streamingAsset:
            // Only names of shipped files go through the file processor; those in the writable
            // folder are used as they are.
            return JoinPath(streamingAssetsUrl, fileProcessor->ProcessFileName(subPath));
        case PathType::localFiles:
            return JoinPath(writableAssetUrl, subPath);
        case PathType::localFilesBundlePath:
            return JoinPath(writableAssetBundleUrl, subPath);
        case PathType::streamingAssetsAssetBundle:
            return JoinPath(streamingAssetsAssetBundleUrl, fileProcessor->ProcessFileName(subPath));
        // absoluteURL, downloadOrCache and unknown end up here: subPath is returned unchanged.
        default:
            return subPath;
    }
}

bool GamePath::RedirectToCustomLocalFilePath() {
    fs::path path = fs::current_path() / "customLocalFilePath.txt";
    // The working folder takes precedence; the persistent one is tried only if the file isn't
    // there.
    if (!fs::exists(path)) path = fs::path(Platform::persistentData) / "customLocalFilePath.txt";
    if (!fs::exists(path)) return false;
    LogWarning("CustomLocalFilePath configPath {}", path.string());

    auto values = ReadRedirects(path);
    auto valueOr = [&](const char* key, const std::string& otherwise) {
        auto found = values.find(key);
        return found == values.end() ? otherwise : found->second;
    };
    // Resolves relative entries against the working folder: in "/work", "data" becomes
    // "/work/data". The fallback is returned as it is.
    auto absoluteOr = [&](const char* key, const std::string& otherwise) {
        return values.count(key) ? fs::absolute(values[key]).string() : otherwise;
    };
    streamingAssetsPath = valueOr("streamingAssetsPath", Platform::shippedFiles);
    streamingAssetsUrl = valueOr("streamingAssetsUrl", "file://" + Platform::shippedFiles);
    writablePath = absoluteOr("writablePath", writablePath);
    writableAssetBundlePath = absoluteOr("writableAssetBundlePath", writableAssetBundlePath);
    std::string platform = valueOr("platform", Utility::GetPlatformName());
    if (values.count("AppConfig.directory")) AppDataModel::AppConfig_DIRECTORY = values["AppConfig.directory"];
    // A missing key keeps the present setting. If the key is there, only "1" means true; "true"
    // counts as false.
    if (values.count("loadDataFromLocalFilePath"))
        loadDataFromLocalFilePath = values["loadDataFromLocalFilePath"] == "1";
    if (values.count("loadAssetBundleFromWritablePath"))
        loadAssetBundleFromWritablePath = values["loadAssetBundleFromWritablePath"] == "1";
    if (values.count("downloadTestMode")) downloadTestMode = DownloadTestModeFrom(values["downloadTestMode"]);
    LogWarning("CustomLocalFilePath writablePath {} platformName {} isFullGameForTest {} downloadTestMode {}",
               writablePath, platform, loadDataFromLocalFilePath ? "True" : "False",
               boost::describe::enum_to_string(downloadTestMode, "?"));

    // Still empty only if neither the file nor an earlier Init has set it. It is then derived from
    // writablePath, so this has to follow the redirection of that path.
    if (writableAssetBundlePath.empty()) writableAssetBundlePath = writablePath + "/" + platform;
    streamingAssetsAssetBundleUrl = valueOr("streamingAssetsAssetBundleUrl", streamingAssetsUrl + "/" + platform);
    streamingAssetsAssetBundlePath = valueOr("streamingAssetsAssetBundlePath", streamingAssetsPath + "/" + platform);
    // Log and cache always go below the working folder here; the file has no keys for them.
    logPath = (fs::current_path() / "log").string();
    cachePath = (fs::current_path() / "cache").string();
    fs::create_directories(logPath);
    fs::create_directories(cachePath);
    return true;
}

}  // namespace client
