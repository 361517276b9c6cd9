// Keeps properties of downloaded files beside them: those of "a.ab" in "a.ab.fmeta". What can't be read there counts as
// missing: the file is fetched anew.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/config/PropertiesReader.h"

namespace client {

class FileMetaPropertyManager : public Singleton<FileMetaPropertyManager> {
public:
    static inline const std::string PropertyFileExtension = ".fmeta";

    // None when the file itself doesn't exist.
    const PropertiesReader* ReadFileMetaProperty(const std::string& path);
    PropertiesReader::Text GetString(const std::string& file, std::string_view key,
                                     PropertiesReader::Text otherwise = {});
    int GetInt(const std::string& file, std::string_view key, int otherwise = 0);

    template <class T>
    void WriteFileMetaProperty(const std::string& file, std::string_view key, const T& value) {
        PropertiesReader properties = Load(file);
        properties.SetValue(key, value);
        properties.Write(file + PropertyFileExtension);
        m_FileMetaCache[file] = std::move(properties);
    }

private:
    static PropertiesReader Load(const std::string& file);

    std::unordered_map<std::string, PropertiesReader> m_FileMetaCache;
};

}  // namespace client
