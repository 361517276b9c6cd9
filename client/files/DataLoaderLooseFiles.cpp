// Chooses the files that are read loose although a bundle contains them: those in the folder "inject", and all files
// while `loadFromBundle` is false.
#include "client/files/DataLoader.h"
#include "client/frame/config/GamePath.h"
#include "engine/files/Files.h"
#include "engine/text/Text.h"

namespace client {

const std::string* DataLoader::InjectedFile(const std::string& normalisedPath) {
    auto found = s_InjectSource.find(normalisedPath);
    return s_HasInjectSource && found != s_InjectSource.end() && fs::exists(found->second) ? &found->second : nullptr;
}

Bytes DataLoader::ReadData(const std::string& root, const std::string& filename) {
    return loadFromBundle ? ReadData(filename) : ReadFile(JoinPath(root, filename));
}

std::string DataLoader::ReadString(const std::string& root, const std::string& filename) {
    Bytes bytes = loadFromBundle ? ReadData("config/" + filename) : ReadFile(JoinPath(root, filename));
    return std::string(WithoutByteOrderMark(AsText(bytes)));
}

const std::unordered_map<std::string, std::string>& DataLoader::InitInjection() {
    s_HasInjectSource = false;
    fs::path folder = JoinPath(GamePath::writablePath, "inject");
    for (const fs::path& file : FilesBelow(folder)) {
        fs::path inside = fs::relative(file, folder);
        // skipped: its key would lack the first part, which selects the bundle
        if (!inside.has_parent_path()) continue;
        s_InjectSource[Normalised((inside.parent_path() / inside.stem()).string() + ".")] = file.string();
        s_HasInjectSource = true;
    }
    return s_InjectSource;
}

}  // namespace client
