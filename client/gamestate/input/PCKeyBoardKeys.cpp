// Merges the game's key table with the player's own choices.
#include "client/gamestate/input/PCKeyBoard.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/json/Records.h"
#include "engine/platform/Platform.h"

namespace client {
namespace {

std::optional<OrderedMap<int, PCKeyBoard::Model>> keycodeMap;  // built on first use

}  // namespace

PCKeyBoard::Models PCKeyBoard::ParseModels(const std::string& json) {
    return json.empty() ? Models() : ReadJson<Models>(json, "key bindings");
}

std::string PCKeyBoard::WriteModels(const Models& models) {
    return WriteJson(models);
}

std::string PCKeyBoard::GetPersonConfigSavePath() {
    return JoinPath(Platform::persistentData, configName);
}

PCKeyBoard::Models PCKeyBoard::PersonModels() {
    const std::string path = GetPersonConfigSavePath();
    try {
        if (fs::exists(path)) return ParseModels(ReadTextFile(path));
    } catch (const FormatError& e) {
        LogException(e, "the player's own key bindings are ignored");
    }
    return {};
}

PCKeyBoard::Models PCKeyBoard::Merged() {
    Models models = ParseModels(defaultConfigJson);
    for (const Model& own : PersonModels())
        for (Model& model : models)
            if (model.key == own.key) {
                model.keycode = own.keycode;
                model.showName = own.showName;
            }
    return models;
}

const OrderedMap<int, PCKeyBoard::Model>& PCKeyBoard::KeyCodeMap() {
    if (!keycodeMap) RefreshKeyCodeMap();
    return *keycodeMap;
}

void PCKeyBoard::RefreshKeyCodeMap() {
    if (!keycodeMap) keycodeMap.emplace();  // first, so that a damaged table isn't read again in every frame
    const Models merged = Merged();
    keycodeMap->Clear();  // reused instead of replaced: a caller may be iterating over it
    for (const Model& model : merged)
        if (model.keycode != 0) (*keycodeMap)[model.keycode] = model;
}

void PCKeyBoard::GenCustomSettingModel() {
    s_CustomSettingList = Merged();
    for (IPCKeyMapNameRefresh* label : std::vector(IPCKeyMapNameRefresh::PCKeyMapNameList)) label->Refresh();
}

}  // namespace client
