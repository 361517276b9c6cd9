// Reads the data tables of the content in the same way as the client.
//
//     Tables(config).ForEach<sceneconfig>([](const std::string& table, const sceneconfig& map) { ... });
#pragma once

#include "client/tables/AllTables.h"
#include "engine/text/Text.h"
#include "tools/packing/BundleFolder.h"

namespace packing {

class Tables {
public:
    explicit Tables(const BundleSource& config) : config_(config) {}

    // Calls `use` with the file and each row of a class's table. `attachmentConfig` has several tables, for hats,
    // weapons, wings and so on.
    template <class Row, class Use>
    void ForEach(Use use) const {
        std::string name = engine::ToLower(std::string_view(Row::URL).substr(std::string_view("config/").size()));
        std::replace(name.begin(), name.end(), '/', '.');
        for (const PackedAsset& asset : config_.assets) {
            const bool isWorn = std::is_same_v<Row, client::attachmentConfig> && asset.name.starts_with("rawdata.") &&
                                // only tables have a JSON source, unlike other files in the folder
                                !asset.source.empty();
            if (asset.name != name && !isWorn) continue;
            client::RawFile file;
            file.ReadFile(asset.bytes, asset.place);
            if (isWorn && file.CRC != Row::CRC) continue;
            for (int i = 0; i < file.EntryCount; ++i) {
                Row row;
                client::RawFileReaderUtils::ReadColumns(file, row);
                use(asset.place, row);
            }
        }
    }

private:
    const BundleSource& config_;
};

}  // namespace packing
