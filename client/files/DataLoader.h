// Serves all reads of data, configuration and script files by logical path.
//
//     Bytes rows = DataLoader::ReadData("config/rawdata/skillconfig");
//
// Case and extension are ignored. The first part of the path selects the bundle: "base" base.ab, "config" config.ab,
// "data" data.ab, "lua" binary.ab. The rest, with "." for "/", is the asset's name in the bundle. A loose file in the
// folder "inject" of the writable path takes precedence over the bundle. If nothing is found, an exception names the
// path.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/files/Bytes.h"

namespace engine {
class Bundle;
}

namespace client {

class DataLoader : public Component {
public:
    // If false, the data tables and the functions that take a `root` folder read loose files instead of bundles.
    static inline bool loadFromBundle = true;
    static DataLoader& Instance() { return *sInstance; }

    static Bytes ReadData(const std::string& inputPath);
    static Bytes ReadData(const std::string& root, const std::string& filename);
    static std::string ReadString(const std::string& root, const std::string& filename);

    // Whether a loose file replaces the bundle's file. Loose files are not verified.
    static bool IsInjected(const std::string& inputPath) { return InjectedFile(Normalised(inputPath)) != nullptr; }

    // These open the newest copies of the bundles and close the previous ones. After a patch, the scripts reload the
    // bundles through ResourceHelper.
    void LoadStartupBundles() { LoadBaseBundle(); }
    void LoadBaseBundle();
    void LoadBinaryBundle();
    void LoadConfigBundle();
    void ReloadBundles();
    // Returns the downloaded copy if it is the newest and can be opened, otherwise the built-in one. Null if neither
    // can be opened.
    Bundle* LoadAssetBundleFromFile(const std::string& abName);

    // Returns whether the downloaded copy of a bundle is the newest one. Set by the patcher; until then, only the
    // built-in copies are used.
    static inline std::function<bool(const std::string& abName)> isDownloadedNewest = [](const std::string&) {
        return false;
    };
    // Marks the downloaded copy as missing, so that it is fetched again. Returns false if the downloaded copy isn't the
    // one in use.
    static inline std::function<bool(const std::string& abName)> forgetDamaged = [](const std::string&) {
        return false;
    };

    // Searches the folder "inject" for loose files, which replace files of the bundles. Returns their paths by logical
    // path.
    static const std::unordered_map<std::string, std::string>& InitInjection();

    void Awake() override;
    void OnDestroy() override;

    BOOST_DESCRIBE_CLASS(DataLoader, (Component), (), (), ())

private:
    static std::string Normalised(const std::string& inputPath);
    static const std::string* InjectedFile(const std::string& normalisedPath);
    static Bundle* LoadAssetBundleFromFile_Impl(const std::string& abName);
    static bool ForgetDownloaded(const std::string& abName);

    static inline Ref<DataLoader> sInstance;
    static inline std::unordered_map<std::string, std::string> s_InjectSource;
    static inline bool s_HasInjectSource = false;

    std::unordered_map<std::string, Ref<Bundle>> m_LoadedAssetbundles;  // keyed by file name
};

}  // namespace client
