// The data tables of the content, as the client reads them.
//
//     Tables(config).ForEach<sceneconfig>([](const std::string& table, const sceneconfig& map) { ... });
#pragma once

#include "client/tables/AllTables.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "tools/packing/BundleFolder.h"

namespace packing {

class Tables {
public:
    explicit Tables(const BundleSource& config) : config_(config) {}

    // `use` gets each row with the name of its table. Hats, weapons and wings have tables under names of their own.
    template <class Row, class Use>
    void ForEach(Use use) const {
        std::string name = engine::ToLower(std::string_view(Row::URL).substr(std::string_view("config/").size()));
        std::replace(name.begin(), name.end(), '/', '.');
        for (const PackedAsset& asset : config_.assets) {
            const bool isWorn = std::is_same_v<Row, client::attachmentConfig> && asset.name.starts_with("rawdata.");
            if (asset.name != name && !isWorn) continue;
            client::RawFile file;
            file.ReadFile(asset.bytes, asset.file);
            if (isWorn && file.CRC != Row::CRC) continue;
            for (int i = 0; i < file.EntryCount; ++i) {
                Row row;
                client::RawFileReaderUtils::ReadColumns(file, row);
                use(isWorn ? asset.name : Row::URL, row);
            }
        }
    }

    template <class Row>
    std::set<int> Ids() const {
        std::set<int> ids;
        ForEach<Row>([&](const std::string&, const Row& row) { ids.insert(row.id); });
        return ids;
    }

    // Every number in these columns of `Row` that is more than 0 has its row in `Target`. A game that has no such table
    // is told once.
    template <class Row, class Target>
    void Follow(const std::vector<std::pair<const char*, std::function<std::vector<int>(const Row&)>>>& columns) const {
        const std::set<int> known = Ids<Target>();
        bool isTold = false;
        ForEach<Row>([&](const std::string& table, const Row& row) {
            for (auto& [column, numbers] : columns)
                for (int number : numbers(row)) {
                    if (number <= 0 || known.contains(number)) continue;
                    if (!known.empty())
                        throw engine::FormatError(
                            fmt::format("{}: the row {} has {} as \"{}\", which {} has no row for", table, row.id,
                                        number, column, Target::URL));
                    if (!std::exchange(isTold, true))
                        engine::LogWarning("{}: its \"{}\" leads to {}, which has no rows", table, column, Target::URL);
                }
        });
    }

private:
    const BundleSource& config_;
};

}  // namespace packing
