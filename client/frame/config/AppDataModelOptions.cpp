// Options by name: registration, reads and changes, and their values from the configuration.
#include "client/frame/config/AppDataModel.h"
#include "engine/core/Log.h"

namespace client {
namespace {

template <class T>
OrderedMap<std::string, AppOption<T>>& Options() {
    static OrderedMap<std::string, AppOption<T>> options;
    return options;
}

OrderedMap<std::string, OptionType>& Types() {
    static OrderedMap<std::string, OptionType> types;
    return types;
}

template <class T>
AppOption<T>* Find(std::string_view key) {
    AppOption<T>* option = Options<T>().Find(key);
    if (!option) LogWarning("Option not found {}", key);
    return option;
}

template <class T>
void Set(std::string_view key, const T& value) {
    if (AppOption<T>* option = Find<T>(key)) option->Set(value);
}

template <class T>
T Get(std::string_view key) {
    AppOption<T>* option = Find<T>(key);
    return option ? option->Get() : T();
}

template <class T>
constexpr OptionType typeOf = std::is_same_v<T, bool>          ? OptionType::boolean
                              : std::is_same_v<T, int>         ? OptionType::int32
                              : std::is_same_v<T, std::string> ? OptionType::str
                                                               : OptionType::single;

}  // namespace

template <class T>
void AppDataModel::RegOption(const std::string& key, AppOption<T> option) {
    Options<T>()[key] = std::move(option);
    Types()[key] = typeOf<T>;
}
template void AppDataModel::RegOption(const std::string&, AppOption<bool>);
template void AppDataModel::RegOption(const std::string&, AppOption<int>);
template void AppDataModel::RegOption(const std::string&, AppOption<std::string>);
template void AppDataModel::RegOption(const std::string&, AppOption<float>);

void AppDataModel::SetOption(std::string_view key, bool value) {
    Set(key, value);
}
void AppDataModel::SetOption(std::string_view key, int value) {
    Set(key, value);
}
void AppDataModel::SetOption(std::string_view key, const std::string& value) {
    Set(key, value);
}
void AppDataModel::SetOption(std::string_view key, float value) {
    Set(key, value);
}

bool AppDataModel::GetOptionBool(std::string_view key) {
    return Get<bool>(key);
}
int AppDataModel::GetOptionInt(std::string_view key) {
    return Get<int>(key);
}
AppDataModel::Text AppDataModel::GetOptionString(std::string_view key) {
    const AppOption<std::string>* option = Find<std::string>(key);
    return option ? Text(option->Get()) : std::nullopt;
}
float AppDataModel::GetOptionFloat(std::string_view key) {
    return Get<float>(key);
}

void AppDataModel::InitOption() {
    if (!sAppConfigReader) return;
    for (auto& [key, text] : sAppConfigReader->AllProperties()) {
        const OptionType* type = Types().Find(key);
        if (!type) continue;
        // If the device's copy of the configuration has an invalid value, reading it removes the key. The option then
        // keeps its value.
        auto set = [&](auto value) {
            if (sAppConfigReader->IsExist(key)) SetOption(key, value);
        };
        try {
            switch (*type) {
                case OptionType::boolean:
                    set(AppConfig_GetBool(key));
                    break;
                case OptionType::int32:
                    set(AppConfig_GetInt(key));
                    break;
                case OptionType::str:
                    SetOption(key, text);
                    break;
                case OptionType::single:
                    set(AppConfig_GetFloat(key));
                    break;
            }
        } catch (const std::exception& e) {
            LogError("InitOption Error key = \"{}\"", key);
            LogException(e);
        }
    }
}

void AppDataModel::Reset() {
    Options<bool>().Clear();
    Options<int>().Clear();
    Options<std::string>().Clear();
    Options<float>().Clear();
    Types().Clear();
    SetAppConfig(std::nullopt);
    sVersionConfig.reset();
    s_VersionJsonWriteFileInterval = s_VersionJsonWriteFileLastTick = 0;
    s_VersionJsonDirtyFlag = false;
    AppConfig_DIRECTORY.clear();
}

}  // namespace client
