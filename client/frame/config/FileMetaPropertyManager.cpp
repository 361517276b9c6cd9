/*
 * Loads the properties beside a file on first request and answers later ones from a cache keyed by
 * the file's own path, without the extension.
 */
#include "client/frame/config/FileMetaPropertyManager.h"

#include "engine/core/Attempt.h"
#include "engine/files/Files.h"

namespace client {

const PropertiesReader* FileMetaPropertyManager::ReadFileMetaProperty(const std::string& path) {
    // Checked before the cache, so a file deleted in the meantime gives null even if its
    // properties are still cached.
    if (!fs::is_regular_file(path)) return nullptr;
    if (auto found = m_FileMetaCache.find(path); found != m_FileMetaCache.end()) return &found->second;
    // An empty result is cached as well. The pointer stays valid when the map grows, because
    // unordered_map doesn't move its elements.
    return &(m_FileMetaCache[path] = Load(path));
}

PropertiesReader FileMetaPropertyManager::Load(const std::string& file) {
    PropertiesReader properties;
    Attempt(file + PropertyFileExtension,
            [&] { properties = PropertiesReader::LoadFormFile(file + PropertyFileExtension); });
    return properties;
}

PropertiesReader::Text FileMetaPropertyManager::GetString(const std::string& file, std::string_view key,
                                                          PropertiesReader::Text otherwise) {
    const PropertiesReader* properties = ReadFileMetaProperty(file);
    return properties ? properties->GetString(key, std::move(otherwise)) : otherwise;
}

int FileMetaPropertyManager::GetInt(const std::string& file, std::string_view key, int otherwise) {
    const PropertiesReader* properties = ReadFileMetaProperty(file);
    int value = otherwise;
    // `value` keeps the default if GetInt throws.
    if (properties) Attempt(file + PropertyFileExtension, [&] { value = properties->GetInt(key, otherwise); });
    return value;
}

}  // namespace client
