// Settings in a file that holds one JSON object. `UserDefault` contains the settings of this device.
//
//     UserDefault::Instance().SetInt(UserDefault::LAST_STORY_ID, 12);
//     UserDefault::Instance().Flush();
#pragma once

#include "client/Common.h"

namespace client {

class JsonConfig {
public:
    JsonConfig();
    ~JsonConfig();

    // Reads the settings from a file. Returns false and keeps the current ones if the file is missing, empty or not a
    // JSON object.
    bool Read(const std::string& localUrl, bool reportError);
    // Starts an empty document for this file.
    bool Create(const std::string& localUrl);
    bool Parse(const std::string& content);
    // Writes the settings to `localUrl`, or to the current file if that is nullopt. Flag 0 writes compact text, flag 1
    // indented text. The folder must exist.
    bool Write(const std::optional<std::string>& localUrl, int flag);

    // Return a value, or the default if the key is missing or its value has an unsuitable type. GetString and GetInt
    // convert other types; the other functions don't, so GetDouble doesn't accept an integer.
    std::string GetString(const std::string& key, const std::string& defaultValue) const;
    std::optional<std::vector<std::string>> GetStringArray(const std::string& key) const;
    int GetInt(const std::string& key, int defaultValue) const;
    double GetDouble(const std::string& key, double defaultValue) const;
    float GetFloat(const std::string& key, float defaultValue) const {
        return static_cast<float>(GetDouble(key, defaultValue));
    }
    bool GetBool(const std::string& key, bool defaultValue) const;

    void SetString(const std::string& key, const std::string& value);
    void SetInt(const std::string& key, int value);
    void SetDouble(const std::string& key, double value);
    void SetFloat(const std::string& key, float value) { SetDouble(key, value); }
    void SetBool(const std::string& key, bool value);
    void RemoveKey(const std::string& key);

private:
    const boost::json::value* Find(const std::string& key) const;
    void Set(const std::string& key, boost::json::value value);

    std::string _fileURL;
    std::unique_ptr<boost::json::object> _config;  // null until a document is read or created
};

class UserDefault : public JsonConfig {
public:
    static constexpr const char* KEY = "userDefault";
    static constexpr const char* FILE = "userDefault.json";
    static constexpr const char* SELECT_ROLE_INDEX = "SELECT_ROLE_INDEX";
    static constexpr const char* LAST_STORY_ID = "LAST_STORY_ID";
    static constexpr const char* LAST_TianFu_INDEX1 = "LAST_TianFu_INDEX1";
    static constexpr const char* LAST_TianFu_INDEX2 = "LAST_TianFu_INDEX2";
    static constexpr const char* LAST_TianFu_INDEX3 = "LAST_TianFu_INDEX3";

    // Reads the file on first use.
    static UserDefault& Instance();
    void Flush() { Write(std::nullopt, 0); }

private:
    static inline std::unique_ptr<UserDefault> _instance;
};

}  // namespace client
