// Answers every read of a data, configuration or script file by its logical path.
//
//     Bytes rows = DataLoader::ReadData("config/rawdata/skillconfig");
//
// Letter case and extension don't count. The first part chooses the bundle: "base" base.ab, "config" config.ab, "data"
// data.ab, "lua" binary.ab; the rest, with "." for "/", is the asset's name inside. A loose file in the folder "inject"
// of the writable path wins over the bundle's. A miss throws and names the path.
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
    // Off: the two-argument reads and the data tables take loose files.
    static inline bool loadFromBundle = true;
    static DataLoader& Instance() { return *sInstance; }

    static Bytes ReadData(const std::string& inputPath);
    static Bytes ReadData(const std::string& root, const std::string& filename);
    static std::string ReadString(const std::string& root, const std::string& filename);

    // A loose file stands in for the bundle's, and nobody has checked it.
    static bool IsInjected(const std::string& inputPath) { return InjectedFile(Normalised(inputPath)) != nullptr; }

    // Open the newest copies, in place of those that are open. After a patch the scripts call the last two.
    void LoadStartupBundles() { LoadBaseBundle(); }
    void LoadBaseBundle();
    void LoadBinaryBundle();
    void LoadConfigBundle();
    void ReloadBundles();
    // The downloaded copy when it is the newest and opens, else the one that came with the program. None when neither
    // opens.
    Bundle* LoadAssetBundleFromFile(const std::string& abName);

    // The patcher's word on downloaded copies; until it is there, those that came with the program serve.
    static inline std::function<bool(const std::string& abName)> isDownloadedNewest = [](const std::string&) {
        return false;
    };
    // It counts as missing from now on. False when the downloaded copy isn't the one in use.
    static inline std::function<bool(const std::string& abName)> forgetDamaged = [](const std::string&) {
        return false;
    };

    // Looks through the inject folder again.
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

    std::unordered_map<std::string, Ref<Bundle>> m_LoadedAssetbundles;  // by file name
};

}  // namespace client
