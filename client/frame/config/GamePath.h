// The folders and URLs that the client reads from and writes to. They are set at start-up.
//
//     GamePath::Init();
//     std::string settings = JoinPath(GamePath::writablePath, "userDefault.json");
//     std::string address = GamePath::GetUrl(PathType::streamingAsset, "AppConfig.json");
#pragma once

#include "client/Common.h"

namespace client {

class IFileProcessor;

enum class DownloadTestMode { None = 0, DownloadAndPlay = 1, DownloadGroup_1 = 2 };
BOOST_DESCRIBE_ENUM(DownloadTestMode, None, DownloadAndPlay, DownloadGroup_1)

enum class PathType {
    streamingAsset = 0,
    localFiles = 1,
    localFilesBundlePath = 2,
    absoluteURL = 3,
    streamingAssetsAssetBundle = 4,
    downloadOrCache = 5,
    unknown = 6
};
BOOST_DESCRIBE_ENUM(PathType, streamingAsset, localFiles, localFilesBundlePath, absoluteURL, streamingAssetsAssetBundle,
                    downloadOrCache, unknown)

class GamePath {
public:
    static inline std::string writablePath;  // folder for files that are kept between runs
    static inline std::string writableAssetUrl;
    static inline std::string writableAssetBundlePath;  // downloaded bundles
    static inline std::string writableAssetBundleUrl;
    static inline std::string streamingAssetsPath;  // files that ship with the program
    static inline std::string streamingAssetsUrl;
    static inline std::string streamingAssetsAssetBundleUrl;
    static inline std::string streamingAssetsAssetBundlePath;
    static inline std::string logPath;
    static inline std::string cachePath;
    static inline bool m_IsInit = false;

    // Translates names and contents of stored files. Never null.
    static IFileProcessor* fileProcessor;

    // ---- settings for developers
    static inline bool loadDataFromLocalFilePath = false;
    static inline DownloadTestMode downloadTestMode = DownloadTestMode::None;
    static inline bool loadAssetBundleFromWritablePath = false;

    // Sets the folders and URLs. Only the first call has an effect.
    static void Init();
    static void Init_Internal();
    static void Init_AppOptions();
    static void CreateWritableDir();
    // Writes the main paths to "path.txt" in the cache folder, for support.
    static void DumpPaths(bool dumpToFile);
    static std::string GetUrl(PathType pathType, const std::string& subPath);

    // Reads the paths from "customLocalFilePath.txt" in the working or the persistent folder. Returns false if there is
    // no such file.
    static bool RedirectToCustomLocalFilePath();

    BOOST_DESCRIBE_CLASS(GamePath, (),
                         (writablePath, writableAssetUrl, writableAssetBundlePath, writableAssetBundleUrl,
                          streamingAssetsPath, streamingAssetsUrl, streamingAssetsAssetBundleUrl,
                          streamingAssetsAssetBundlePath, logPath, cachePath, m_IsInit, loadDataFromLocalFilePath,
                          downloadTestMode, loadAssetBundleFromWritablePath, CreateWritableDir, DumpPaths, GetUrl),
                         (), ())
};

}  // namespace client
