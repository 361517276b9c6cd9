// Reads and writes "version.json", which tells what is installed on the device. A damaged file counts as missing, since
// everything in it can be installed or downloaded again.
#include "client/frame/config/AppDataModel.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Attempt.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/files/Removing.h"

namespace client {

static PropertiesReader ReadVersionFile(const std::string& path) {
    try {
        PropertiesReader file = PropertiesReader::LoadFormFile(path);
        for (auto& [key, value] : file.AllProperties()) file.GetInt(key);  // throws unless all values are whole numbers
        return file;
    } catch (const std::exception& e) {
        LogWarning("{} is damaged and counts as missing: {}", path, e.what());
        return {};
    }
}

PropertiesReader& AppDataModel::VersionConfig() {
    if (!sVersionConfig) sVersionConfig = ReadVersionFile(JoinPath(GamePath::cachePath, version_json));
    return *sVersionConfig;
}

int AppDataModel::GetVersionJsonByKey(std::string_view key, int otherwise) {
    return VersionConfig().GetInt(key, otherwise);
}

void AppDataModel::SetVersionJsonByKey(std::string_view key, int value) {
    VersionConfig().SetValue(key, value);
    VersionFileChanged();
}

void AppDataModel::VersionFileChanged() {
    if (s_Gathering > 0 || s_VersionJsonWriteFileInterval > 0)
        s_VersionJsonDirtyFlag = true;
    else
        WriteVersionFile();
}

AppDataModel::VersionChanges::~VersionChanges() noexcept(false) {
    if (--s_Gathering == 0 && s_VersionJsonDirtyFlag) WriteVersionFile();
}

void AppDataModel::CreateVersionJson() {
    VersionChanges atOnce;
    sVersionConfig.emplace();
    s_VersionJsonDirtyFlag = true;
}

void AppDataModel::SetVersionJsonWriteFileInterval(int milliseconds) {
    s_VersionJsonWriteFileInterval = float(milliseconds) * 0.001f;
}

void AppDataModel::WriteVersionJson2File(bool isForce) {
    if (!s_VersionJsonDirtyFlag) return;
    float now = float(Time::realTime());
    if (!isForce && now - s_VersionJsonWriteFileLastTick < s_VersionJsonWriteFileInterval) return;
    s_VersionJsonWriteFileLastTick = now;
    WriteVersionFile();
}

void AppDataModel::WriteVersionFile() {
    s_VersionJsonDirtyFlag = false;
    // If the disk is full, the game still runs. The next start repeats whatever isn't recorded.
    Attempt(version_json, [] {
        const std::string path = JoinPath(GamePath::cachePath, version_json);
        MakeWayFor(path);
        VersionConfig().Write(path);
    });
}

}  // namespace client
