// Settings files with a key and a value on each line, such as "AppConfig.json", "version.json" and the properties of
// downloaded files.
//
//     # starts a comment
//     entry: main
//     "log.enableFileLog" : true
//     @rawdata
//     everything below is the value of "@rawdata", unchanged
//
// Keys keep their order. Files are written with one line per entry: key, ":", value, CR LF. An empty value is read as
// null, 0 or false, not as the caller's default.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"

namespace client {

class PropertiesReader {
public:
    using Properties = OrderedMap<std::string, std::string>;
    using Text = std::optional<std::string>;

    // Load settings from text or a file. They throw DuplicateKey if a key occurs twice. A missing file is read as an
    // empty one.
    static PropertiesReader Load(std::string_view text, char separator = ':');
    static PropertiesReader LoadFormFile(const std::string& path, char separator = ':');

    Properties& AllProperties() { return _properties; }
    const Properties& AllProperties() const { return _properties; }

    bool IsExist(std::string_view key) const { return Find(key) != nullptr; }
    // Return the value of a key, or `otherwise` if there is none. They throw FormatError if the value has another type.
    Text GetString(std::string_view key, Text otherwise = {}) const { return Get(key, std::move(otherwise)); }
    int GetInt(std::string_view key, int otherwise = 0) const { return Get(key, otherwise); }
    int64_t GetLong(std::string_view key, int64_t otherwise = 0) const { return Get(key, otherwise); }
    bool GetBool(std::string_view key, bool otherwise = false) const { return Get(key, otherwise); }
    float GetFloat(std::string_view key, float otherwise = 0) const { return Get(key, otherwise); }
    std::vector<std::string> GetStringArray(std::string_view key, char separator,
                                            std::vector<std::string> otherwise = {}) const;

    // Sets the value of a key. Ignores empty keys and values.
    void SetString(const std::string& key, const std::string& value);
    template <class T>
    void SetValue(std::string_view key, const T& value) {
        if constexpr (std::is_same_v<T, bool>)
            SetText(key, value ? "True" : "False");
        else
            SetText(key, fmt::format("{}", value));
    }
    void SetStringArray(const std::string& key, const std::vector<std::string>& values, char separator);
    void RemoveKey(std::string_view key) { _properties.Remove(key); }

    std::string Serialize() const;
    // Writes all entries to a file. Returns false for an empty path.
    bool Write(const std::string& path) const;
    std::string ToString() const;  // one line "[key=value]" for each entry

private:
    const std::string* Find(std::string_view key) const;
    template <class T>
    T Get(std::string_view key, T otherwise) const;
    void SetText(std::string_view key, std::string text);

    Properties _properties;
};

}  // namespace client
