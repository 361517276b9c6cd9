#include "client/script/UserLocalSetting.h"

#include "client/frame/config/GamePath.h"
#include "engine/files/Files.h"
#include "engine/text/Text.h"

namespace client {
namespace {

// Returns the path of a file in the folder. Throws if the name isn't a plain file name.
fs::path InFolder(const fs::path& folder, const std::string& name) {
    if (name.find_first_of("/\\") != name.npos)
        throw BadArgument(fmt::format("\"{}\" is no name for a player's file", name));
    return JoinInside(folder, name);
}

std::string Escape(const std::string& text) {
    return ReplaceAll(ReplaceAll(text, ";", "$%^R"), "=", "@#$!");
}
std::string Unescape(const std::string& text) {
    return ReplaceAll(ReplaceAll(text, "$%^R", ";"), "@#$!", "=");
}

constexpr const char* settingFile = "Setting";

}  // namespace

const std::string& WriteUserDataHelper::WritablePath() {
    return GamePath::writablePath;
}

std::string WriteUserDataHelper::GetDirectoryPath() const {
    fs::path folder = InFolder(fs::path(WritablePath()) / "userData", _actorId);
    if (!_type.empty()) folder = InFolder(folder, _type);
    if (!_targetActorId.empty()) folder = InFolder(folder, _targetActorId);
    fs::create_directories(folder);
    return folder.string();
}

const std::string& WriteUserDataHelper::StorePath() {
    if (_storePath.empty()) _storePath = GetDirectoryPath();
    return _storePath;
}

void WriteUserDataHelper::WriteAllBytes(const std::string& fileName, ByteView bytes) {
    WriteAtomically(InFolder(StorePath(), fileName), bytes);
}

std::optional<Bytes> WriteUserDataHelper::ReadAllBytes(const std::string& fileName) {
    fs::path file = InFolder(StorePath(), fileName);
    if (!fs::exists(file)) return std::nullopt;
    return ReadFile(file);
}

UserLocalSetting::UserLocalSetting(const std::string& actorId) : _helper(actorId, "", "") {
    LoadSetting();
}

void UserLocalSetting::LoadSetting() {
    std::optional<Bytes> bytes = _helper.ReadAllBytes(settingFile);
    if (!bytes) return;
    for (const std::string& entry : Split(AsText(*bytes), ';')) {
        std::vector<std::string> parts = Split(entry, '=');
        if (parts.size() >= 2) Set(Unescape(parts[0]), Unescape(parts[1]));
    }
}

std::optional<std::string> UserLocalSetting::Get(const std::string& key) const {
    const std::string* value = _setting.Find(key);
    return value ? std::optional(*value) : std::nullopt;
}

void UserLocalSetting::SaveChange() {
    std::string text;
    for (auto& [key, value] : _setting) text += Escape(key) + "=" + Escape(value) + ";";
    _helper.WriteAllBytes(settingFile, AsBytes(text));
}

}  // namespace client
