/*
 * Finds the assets that hold a table by the name derived from its URL, and parses each before
 * handing it on.
 */
#include "tools/packing/check/Tables.h"

#include "engine/text/Text.h"

namespace packing {

void Tables::ForEachFile(std::string_view url, std::string_view tag,
                         const std::function<void(const std::string& table, client::RawFile& file)>& use) const {
    // "config/Scene/Map" becomes "scene.map"; the prefix is cut by length, without being compared.
    std::string name = engine::ToLower(url.substr(std::string_view("config/").size()));
    std::replace(name.begin(), name.end(), '/', '.');
    for (const PackedAsset& asset : config_.assets) {
        const bool isWorn = url == client::attachmentConfig::URL && asset.name.starts_with("rawdata.") &&
                            // only tables have a JSON source, unlike other files in the folder
                            !asset.source.empty();
        if (asset.name != name && !isWorn) continue;
        client::RawFile file;
        file.ReadFile(asset.bytes, asset.place);
        // Names don't tell the attachment tables apart, so their CRC must match the row class.
        if (!isWorn || file.CRC == tag) use(asset.place, file);
    }
}

}  // namespace packing
