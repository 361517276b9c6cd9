// Keeps properties of downloaded files in a file beside each: those of "a.ab" are in "a.ab.fmeta". Unreadable
// properties count as missing, so that the file is downloaded again.
#pragma once

#include "client/frame/base/Singleton.h"
#include "client/frame/config/PropertiesReader.h"

namespace client {

class FileMetaPropertyManager : public Singleton<FileMetaPropertyManager> {
public:
    static inline const std::string PropertyFileExtension = ".fmeta";

    // Returns the properties of a file, or null if the file itself doesn't exist.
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
