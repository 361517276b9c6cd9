// Reads the data tables of the content in the same way as the client.
//
//     Tables(config).ForEach<sceneconfig>([](const std::string& table, const sceneconfig& map) { ... });
#pragma once

#include "client/tables/AllTables.h"
#include "tools/packing/BundleFolder.h"

namespace packing {

class Tables {
public:
    explicit Tables(const BundleSource& config) : config_(config) {}

    // Calls `use` with the file and each row of a class's table. `attachmentConfig` has several tables, for hats,
    // weapons, wings and so on.
    template <class Row>
    void ForEach(const std::function<void(const std::string& table, Row& row)>& use) const {
        ForEachFile(Row::URL, Row::CRC, [&](const std::string& table, client::RawFile& file) {
            for (int i = 0; i < file.EntryCount; ++i) {
                Row row;
                client::RawFileReaderUtils::ReadColumns(file, row);
                use(table, row);
            }
        });
    }

private:
    void ForEachFile(std::string_view url, std::string_view tag,
                     const std::function<void(const std::string& table, client::RawFile& file)>& use) const;

    const BundleSource& config_;
};

}  // namespace packing
