#include "client/files/DataLoader.h"

#include "client/files/GamePath.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/text/Text.h"

namespace client {

// "Config/RawData/SkillConfig.bytes" is "config.rawdata.skillconfig".
std::string DataLoader::Normalised(const std::string& inputPath) {
    std::string path = ToLower(inputPath);
    if (size_t dot = path.rfind('.'); dot != path.npos && dot > 0) path.resize(dot);
    std::replace(path.begin(), path.end(), '/', '.');
    return path;
}

Bytes DataLoader::ReadData(const std::string& inputPath) {
    std::string path = Normalised(inputPath);
    size_t dot = path.find('.');
    if (dot == path.npos) throw FileError(fmt::format("\"{}\" names no bundle", inputPath));
    if (s_HasInjectSource) {
        auto found = s_InjectSource.find(path);
        if (found != s_InjectSource.end() && fs::exists(found->second)) {
            LogError("data injection -> {}", found->second);
            return ReadFile(found->second);
        }
    }
    throw KeyNotFound(fmt::format("unknown bundlename {}", path.substr(0, dot)));
}

Bytes DataLoader::ReadData(const std::string& root, const std::string& filename) {
    return loadFromBundle ? ReadData(filename) : ReadFile(JoinPath(root, filename));
}

std::string DataLoader::ReadString(const std::string& root, const std::string& filename) {
    Bytes bytes = loadFromBundle ? ReadData("config/" + filename) : ReadFile(JoinPath(root, filename));
    return std::string(WithoutByteOrderMark(AsText(bytes)));
}

bool DataLoader::IsInjected(const std::string& inputPath) {
    auto found = s_InjectSource.find(Normalised(inputPath));
    return found != s_InjectSource.end() && fs::exists(found->second);
}

void DataLoader::Awake() {
    sInstance = this;
    InitInjection();
}

const std::unordered_map<std::string, std::string>& DataLoader::InitInjection() {
    s_HasInjectSource = false;
    fs::path folder = JoinPath(GamePath::writablePath, "inject");
    for (const fs::path& file : FilesBelow(folder)) {
        fs::path inside = fs::relative(file, folder);
        if (!inside.has_parent_path()) continue;  // its key would have no first part
        s_InjectSource[Normalised((inside.parent_path() / inside.stem()).string() + ".")] = file.string();
        s_HasInjectSource = true;
    }
    return s_InjectSource;
}

}  // namespace client
