// A data table to which scripts can add rows as JSON, and which asks the scripts for rows that it lacks.
//
//     static WritableTable table(*models);
//     PlinthConfigLookup::OfferTable(WritableDataType::bodyConfig, table);
#pragma once

#include "client/files/RawDataDictionary.h"
#include "engine/json/Records.h"

namespace client {

class IWritableTable {
public:
    // Returns the row as JSON text, or null if there is no such row.
    using MissingRow = std::function<std::optional<std::string>(const std::string& file, int id)>;

    virtual ~IWritableTable() = default;
    // Adds a row, or replaces the one with the same id.
    virtual void WriteRow(const std::string& json) = 0;
    virtual void SetMissingRowSource(MissingRow source) = 0;
    virtual bool HasRow(int id) = 0;
};

template <class Row>
class WritableTable final : public IWritableTable {
public:
    explicit WritableTable(RawDataDictionary<int, Row>& table) : table_(table) {}

    void WriteRow(const std::string& json) override { table_.Write(ReadJson<Row>(json, table_.filename())); }
    void SetMissingRowSource(MissingRow source) override {
        table_.externalDataSource = [this, source = std::move(source)](int id, Row& row) {
            std::optional<std::string> json = source(table_.filename(), id);
            if (!json || json->empty()) return false;
            ReadJson(*json, row, table_.filename());
            return true;
        };
    }
    bool HasRow(int id) override { return table_.Get(id); }

private:
    RawDataDictionary<int, Row>& table_;
};

}  // namespace client
