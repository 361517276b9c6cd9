#include "client/files/JsonConfig.h"

#include "client/files/FileHelper.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/json/Json.h"
#include "engine/text/Number.h"
#include "engine/text/Text.h"

namespace client {

JsonConfig::JsonConfig() = default;
JsonConfig::~JsonConfig() = default;

bool JsonConfig::Read(const std::string& localUrl, bool reportError) {
    _fileURL = localUrl;
    std::string text = FileHelper::ReadFileText(localUrl, reportError);
    return !text.empty() && Parse(text);
}

bool JsonConfig::Create(const std::string& localUrl) {
    _fileURL = localUrl;
    _config = std::make_unique<boost::json::object>();
    return true;
}

bool JsonConfig::Parse(const std::string& content) {
    try {
        boost::json::value value = ParseJson(content, _fileURL);
        if (!value.is_object()) throw FormatError(_fileURL + ": the file has to contain one JSON object");
        _config = std::make_unique<boost::json::object>(std::move(value.get_object()));
        return true;
    } catch (const std::exception& e) {
        LogError("{}", e.what());
        return false;
    }
}

bool JsonConfig::Write(const std::optional<std::string>& localUrl, int flag) {
    if (localUrl) _fileURL = *localUrl;
    if (_fileURL.empty() || !_config) return false;
    if (fs::path folder = fs::path(_fileURL).parent_path(); !folder.empty() && !fs::is_directory(folder))
        throw FileNotFound(fmt::format("no folder for \"{}\"", _fileURL));
    WriteAtomically(_fileURL, WriteJson(*_config, flag == 1 ? JsonStyle::Indented : JsonStyle::Compact));
    return true;
}

const boost::json::value* JsonConfig::Find(const std::string& key) const {
    return _config ? _config->if_contains(key) : nullptr;
}

std::string JsonConfig::GetString(const std::string& key, const std::string& defaultValue) const {
    const boost::json::value* value = Find(key);
    if (!value) return defaultValue;
    switch (value->kind()) {
        case boost::json::kind::string:
            return std::string(value->get_string());
        case boost::json::kind::null:
            return "";
        case boost::json::kind::bool_:
            return value->get_bool() ? "True" : "False";
        case boost::json::kind::double_:
            return PlainText(value->get_double());
        default:
            return WriteJson(*value);
    }
}

std::optional<std::vector<std::string>> JsonConfig::GetStringArray(const std::string& key) const {
    const boost::json::value* value = Find(key);
    if (!value || !value->is_array()) return std::nullopt;
    std::vector<std::string> texts;
    for (const boost::json::value& item : value->get_array()) {
        if (!item.is_string()) return std::nullopt;
        texts.emplace_back(item.get_string());
    }
    return texts;
}

int JsonConfig::GetInt(const std::string& key, int defaultValue) const {
    return Find(key) ? ParseNumber<int>(GetString(key, "")).value_or(defaultValue) : defaultValue;
}

double JsonConfig::GetDouble(const std::string& key, double defaultValue) const {
    const boost::json::value* value = Find(key);
    return value && value->is_double() ? value->get_double() : defaultValue;
}

bool JsonConfig::GetBool(const std::string& key, bool defaultValue) const {
    const boost::json::value* value = Find(key);
    return value && value->is_bool() ? value->get_bool() : defaultValue;
}

void JsonConfig::Set(const std::string& key, boost::json::value value) {
    if (!_config) _config = std::make_unique<boost::json::object>();
    (*_config)[key] = std::move(value);
}

void JsonConfig::SetString(const std::string& key, const std::string& value) {
    Set(key, boost::json::string(value));
}
void JsonConfig::SetInt(const std::string& key, int value) {
    Set(key, value);
}
void JsonConfig::SetDouble(const std::string& key, double value) {
    Set(key, value);
}
void JsonConfig::SetBool(const std::string& key, bool value) {
    Set(key, value);
}

void JsonConfig::RemoveKey(const std::string& key) {
    if (!_config) return;
    if (auto found = _config->find(key); found != _config->end()) _config->stable_erase(found);
}

UserDefault& UserDefault::Instance() {
    if (!_instance) {
        _instance = std::make_unique<UserDefault>();
        std::string path = JoinPath(GamePath::writablePath, FILE);
        if (FileHelper::IsFileExists(path))
            _instance->Read(path, true);
        else
            _instance->Create(path);
    }
    return *_instance;
}

}  // namespace client
