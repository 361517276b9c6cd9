// The application's configuration, the version file, and the options that scripts and the configuration reach by name.
//
//     std::string entry = AppDataModel::AppConfig_GetString("entry", "main").value_or("");
//     AppDataModel::SetOpenAppCount(AppDataModel::GetOpenAppCount() + 1);       // writes "version.json" at once
//     AppDataModel::SetOption("option.NetTCP.sendMethodType", 3);
//
// The configuration ships with the program; a copy in the writable folder can override single keys. "version.json"
// tells which versions are installed there. Before a configuration is loaded, all reads return their default. Main
// thread.
#pragma once

#include "client/frame/config/AppOption.h"
#include "client/frame/config/PropertiesReader.h"
#include "engine/core/Sequence.h"

namespace client {

class AppDataModel {
public:
    using Text = PropertiesReader::Text;

    static inline int API_LEVEL_NUM = 0;  // API level of this build
    static inline std::string AppConfig_KEYNAME = "APP";
    // folder of the configuration file that overrides the shipped one; empty: the writable folder
    static inline std::string AppConfig_DIRECTORY;
    static inline std::string AppConfig_FILENAME = "AppConfig.json";
    static inline const std::string version_json = "version.json";
    static inline const std::string version_key = "version";

    static inline const std::string INSTALL_FLAG_KEY = "INSTALL_FLAG";
    static inline const std::string DATA_FROM_BUNDLE = "data_from_bundle";
    static inline const std::string APP_OPEN_COUNT_KEY = "APP_OPEN_COUNT";
    static inline const std::string GROUP_BASE_KEY = "g";
    static inline const std::string API_LEVEL = "API_LEVEL";
    static inline const std::string PKG_DONWLOAD_SIZE = "pkg_donwload_size";
    static inline const std::string PKG_DONWLOAD_FILECOUNT = "pkg_donwload_count";

    // ---- configuration
    static Sequence LoadAppConfig(bool fromStreamingAssets);
    static void SetAppConfig(std::optional<PropertiesReader> reader);
    static PropertiesReader* GetAppConfig() { return sAppConfigReader ? &*sAppConfigReader : nullptr; }
    // Sets a value until the process ends.
    static void SetString(const std::string& key, const std::string& value);
    static bool AppConfig_GetBool(std::string_view key, bool otherwise = false);
    static int AppConfig_GetInt(std::string_view key, int otherwise = 0);
    static float AppConfig_GetFloat(std::string_view key, float otherwise = 0);
    static Text AppConfig_GetString(std::string_view key, Text otherwise = {});
    static bool GetDataFromBundle() { return AppConfig_GetBool(DATA_FROM_BUNDLE, true); }
    static int GetAppResourceVersion() { return AppConfig_GetInt(version_key); }

    // ---- version file
    static int GetVersionJsonByKey(std::string_view key, int otherwise = 0);
    static void SetVersionJsonByKey(std::string_view key, int value);
    static void CreateVersionJson();
    static int GetGroupVersion(int id) { return GetVersionJsonByKey(GROUP_BASE_KEY + std::to_string(id)); }
    static void SetGroupVersion(int id, int version) {
        SetVersionJsonByKey(GROUP_BASE_KEY + std::to_string(id), version);
    }
    static int GetResourceVersion() { return GetGroupVersion(0); }
    static void SetResourceVersion(int version) { SetGroupVersion(0, version); }
    static int GetOpenAppCount() { return GetVersionJsonByKey(APP_OPEN_COUNT_KEY); }
    static void SetOpenAppCount(int count) { SetVersionJsonByKey(APP_OPEN_COUNT_KEY, count); }
    static int GetAPILevel() { return GetVersionJsonByKey(API_LEVEL); }
    static void SetAPILevel() { SetVersionJsonByKey(API_LEVEL, API_LEVEL_NUM); }
    // While an instance exists, changes aren't written; its destructor writes them together, so that a crash can't
    // leave only some of them in the file.
    class VersionChanges {
    public:
        VersionChanges() { ++s_Gathering; }
        ~VersionChanges() noexcept(false);
        VersionChanges(const VersionChanges&) = delete;
    };
    // Limits how often changes are written. With an interval above 0, `WriteVersionJson2File` writes them, which then
    // has to be called every frame.
    static void SetVersionJsonWriteFileInterval(int milliseconds);
    static void WriteVersionJson2File(bool isForce);

    // ---- options. Each type of value has its own list. An option that is used with another type than its own counts
    // as unknown, which logs a warning.
    template <class T>
    static void RegOption(const std::string& key, AppOption<T> option);
    static void SetOption(std::string_view key, bool value);
    static void SetOption(std::string_view key, int value);
    static void SetOption(std::string_view key, const std::string& value);
    static void SetOption(std::string_view key, float value);
    static void SetOption(std::string_view key, const char* value) { SetOption(key, std::string(value)); }
    static void SetOptionFloat(std::string_view key, float value) { SetOption(key, value); }
    static bool GetOptionBool(std::string_view key);
    static int GetOptionInt(std::string_view key);
    static Text GetOptionString(std::string_view key);  // nullopt if the option is unknown
    static float GetOptionFloat(std::string_view key);
    // Applies the configuration's values to the options that are registered so far.
    static void InitOption();

    // Resets everything, for tests.
    static void Reset();

    // Members for scripts. The binding passes whole numbers to SetOption and others to SetOptionFloat.
    BOOST_DESCRIBE_CLASS(AppDataModel, (),
                         (API_LEVEL_NUM, AppConfig_KEYNAME, AppConfig_DIRECTORY, AppConfig_FILENAME, version_json,
                          version_key, INSTALL_FLAG_KEY, DATA_FROM_BUNDLE, APP_OPEN_COUNT_KEY, GROUP_BASE_KEY,
                          API_LEVEL, PKG_DONWLOAD_SIZE, PKG_DONWLOAD_FILECOUNT, SetString, AppConfig_GetBool,
                          AppConfig_GetInt, AppConfig_GetFloat, AppConfig_GetString, GetDataFromBundle,
                          GetAppResourceVersion, GetVersionJsonByKey, SetVersionJsonByKey, CreateVersionJson,
                          GetGroupVersion, SetGroupVersion, GetResourceVersion, SetResourceVersion, GetOpenAppCount,
                          SetOpenAppCount, GetAPILevel, SetAPILevel, SetVersionJsonWriteFileInterval,
                          WriteVersionJson2File, (void(std::string_view, bool))SetOption,
                          (void(std::string_view, int))SetOption, (void(std::string_view, const std::string&))SetOption,
                          SetOptionFloat, GetOptionBool, GetOptionInt, GetOptionString, GetOptionFloat),
                         (), ())

private:
    template <class Read>
    static auto ReadOrForget(std::string_view key, Read read);
    static bool ForgetOverride(std::string_view key, const std::string& why);
    static PropertiesReader& VersionConfig();
    static void VersionFileChanged();
    static void WriteVersionFile();

    static inline std::optional<PropertiesReader> sAppConfigReader, sVersionConfig;
    // The keys that the AppConfig.json on the device overrides, each with its shipped value; null if the shipped file
    // lacks the key.
    static inline OrderedMap<std::string, Text> s_Overridden;
    static inline float s_VersionJsonWriteFileInterval = 0, s_VersionJsonWriteFileLastTick = 0;  // seconds
    static inline bool s_VersionJsonDirtyFlag = false;
    static inline int s_Gathering = 0;
};

extern template void AppDataModel::RegOption(const std::string&, AppOption<bool>);
extern template void AppDataModel::RegOption(const std::string&, AppOption<int>);
extern template void AppDataModel::RegOption(const std::string&, AppOption<std::string>);
extern template void AppDataModel::RegOption(const std::string&, AppOption<float>);

}  // namespace client
