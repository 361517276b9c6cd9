// Loads the configuration that ships with the program, and overrides it by the copy on the device. Invalid values of
// the copy are ignored.
#include "client/frame/config/AppDataModel.h"

#include "client/frame/config/DebugServerKey.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/config/IFileProcessor.h"
#include "client/frame/log/SecretsInLog.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/text/Text.h"
#include "engine/web/WebRequest.h"

namespace client {
namespace {

void Override(PropertiesReader& config, const PropertiesReader& copy) {
    for (auto& [key, value] : copy.AllProperties()) {
        LogWarning("[overwrite]AppConfig.{}={}", key, Loggable(key, value));
        config.AllProperties()[key] = value;
    }
    for (auto& [key, value] : config.AllProperties()) LogWarning("[dump]AppConfig.{}={}", key, Loggable(key, value));
}

// Reads whether scripts and bundles may be downloaded over plain http. Only the shipped configuration can allow this.
void TakeTrust(const PropertiesReader& shipped) {
    constexpr const char* key = "updateManager.trustPlainHttp";
    WebRequest::trustsPlainHttp = shipped.GetBool(key);
    if (WebRequest::trustsPlainHttp)
        LogWarning("{}: anybody in the same network can replace scripts and bundles on their way", key);
}

// Reads the copy of the configuration on the device. Returns null if it can't be read.
std::optional<PropertiesReader> ReadCopy(const std::string& path) {
    try {
        if (fs::exists(path)) return PropertiesReader::LoadFormFile(path);
    } catch (const std::exception& e) {
        LogWarning("{} is ignored: {}", path, e.what());
    }
    return std::nullopt;
}

}  // namespace

Sequence AppDataModel::LoadAppConfig(bool fromStreamingAssets) {
    std::optional<PropertiesReader> config;
    if (fromStreamingAssets) {
        std::string file = GamePath::fileProcessor->MD5HashFileNameWithBundleId(AppConfig_FILENAME);
        WebRequest request = WebRequest::Get(JoinPath(GamePath::streamingAssetsUrl, file));
        request.Send();
        co_await request;
        if (request.result() == WebResult::Success) {
            config =
                PropertiesReader::Load(GamePath::fileProcessor->ProcessFileContent(request.content()).value_or(""));
            DebugServerKey::TakeFrom(*config);
            TakeTrust(*config);
        } else {
            LogWarning("unable to load AppConfig.json from Application.streamingAssetsPath :{}",
                       request.error().value_or(""));
            LogError("加载appconfig失败，GamePath.streamingAssetsUrl:{}  file:{}   interalPath:{}",
                     GamePath::streamingAssetsUrl, file, request.address());
        }
    }
    std::string copy =
        JoinPath(AppConfig_DIRECTORY.empty() ? GamePath::writablePath : AppConfig_DIRECTORY, "AppConfig.json");
    std::optional<PropertiesReader> overriding = ReadCopy(copy);
    OrderedMap<std::string, Text> overridden;
    if (overriding)
        for (auto& [key, value] : overriding->AllProperties()) {
            const std::string* shipped = config ? config->AllProperties().Find(key) : nullptr;
            overridden[key] = shipped ? Text(*shipped) : std::nullopt;
        }
    if (config && overriding)
        Override(*config, *overriding);
    else if (overriding)
        config = std::move(overriding);
    if (!config) {
        LogError("unable to load any AppConfig anywhere");
        co_return;
    }
    SetAppConfig(std::move(config));
    s_Overridden = std::move(overridden);
}

void AppDataModel::SetAppConfig(std::optional<PropertiesReader> reader) {
    sAppConfigReader = std::move(reader);
    s_Overridden.Clear();
}

void AppDataModel::SetString(const std::string& key, const std::string& value) {
    if (!sAppConfigReader) return;
    sAppConfigReader->SetString(key, value);
    s_Overridden.Remove(key);
}

// Restores the shipped value if the copy on the device has an invalid one, which would otherwise fail at every start.
bool AppDataModel::ForgetOverride(std::string_view key, const std::string& why) {
    const Text* shipped = s_Overridden.Find(Trim(key));
    if (!shipped) return false;
    LogWarning("a value of the AppConfig.json on this device is ignored: {}", why);
    const std::string name(Trim(key));
    if (*shipped)
        sAppConfigReader->AllProperties()[name] = **shipped;
    else
        sAppConfigReader->RemoveKey(name);
    s_Overridden.Remove(name);
    return true;
}

template <class Read>
auto AppDataModel::ReadOrForget(std::string_view key, Read read) {
    try {
        return read();
    } catch (const FormatError& e) {
        if (!ForgetOverride(key, e.what())) throw;
    }
    return read();
}

bool AppDataModel::AppConfig_GetBool(std::string_view key, bool otherwise) {
    if (!sAppConfigReader) return otherwise;
    return ReadOrForget(key, [&] { return sAppConfigReader->GetBool(key, otherwise); });
}

int AppDataModel::AppConfig_GetInt(std::string_view key, int otherwise) {
    if (!sAppConfigReader) return otherwise;
    return ReadOrForget(key, [&] { return sAppConfigReader->GetInt(key, otherwise); });
}

float AppDataModel::AppConfig_GetFloat(std::string_view key, float otherwise) {
    if (!sAppConfigReader) return otherwise;
    return ReadOrForget(key, [&] { return sAppConfigReader->GetFloat(key, otherwise); });
}

AppDataModel::Text AppDataModel::AppConfig_GetString(std::string_view key, Text otherwise) {
    return sAppConfigReader ? sAppConfigReader->GetString(key, std::move(otherwise)) : otherwise;
}

}  // namespace client
