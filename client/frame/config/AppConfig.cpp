// Which configuration counts: what ships with the program, and over it the copy on the device.
#include "client/frame/config/AppDataModel.h"

#include "client/frame/config/DebugServerKey.h"
#include "client/frame/config/GamePath.h"
#include "client/frame/config/IFileProcessor.h"
#include "client/frame/log/SecretsInLog.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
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
        } else {
            LogWarning("unable to load AppConfig.json from Application.streamingAssetsPath :{}",
                       request.error().value_or(""));
            LogError("加载appconfig失败，GamePath.streamingAssetsUrl:{}  file:{}   interalPath:{}",
                     GamePath::streamingAssetsUrl, file, request.address());
        }
    }
    std::string copy =
        JoinPath(AppConfig_DIRECTORY.empty() ? GamePath::writablePath : AppConfig_DIRECTORY, "AppConfig.json");
    if (fs::exists(copy)) {
        PropertiesReader overriding = PropertiesReader::LoadFormFile(copy);
        if (config)
            Override(*config, overriding);
        else
            config = std::move(overriding);
    }
    if (config)
        SetAppConfig(std::move(config));
    else
        LogError("unable to load any AppConfig anywhere");
}

void AppDataModel::SetString(const std::string& key, const std::string& value) {
    if (sAppConfigReader) sAppConfigReader->SetString(key, value);
}

bool AppDataModel::AppConfig_GetBool(std::string_view key, bool otherwise) {
    return sAppConfigReader ? sAppConfigReader->GetBool(key, otherwise) : otherwise;
}

int AppDataModel::AppConfig_GetInt(std::string_view key, int otherwise) {
    return sAppConfigReader ? sAppConfigReader->GetInt(key, otherwise) : otherwise;
}

float AppDataModel::AppConfig_GetFloat(std::string_view key, float otherwise) {
    return sAppConfigReader ? sAppConfigReader->GetFloat(key, otherwise) : otherwise;
}

AppDataModel::Text AppDataModel::AppConfig_GetString(std::string_view key, Text otherwise) {
    return sAppConfigReader ? sAppConfigReader->GetString(key, std::move(otherwise)) : otherwise;
}

}  // namespace client
