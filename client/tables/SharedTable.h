// The tables that the whole client shares, one for each row type:
//
//     if (monstertype* type = FindRow<monstertype>(3)) ...
//
// A table is read on its first use. If that fails, the error is logged and the table counts as empty until another data
// bundle is opened.
#pragma once

#include "client/tables/TableRow.h"
#include "engine/core/Log.h"

namespace client {

// TableOf returns the table of a row type, and FindRow a row of it, or null if there is no such row. Both are
// instantiated in SharedTable.cpp for each type of `AllTables`.
template <class Row>
RawDataIntDictionary<Row>& TableOf();
template <class Row>
Row* FindRow(int id);
// FindRow for tables whose ids are names.
template <class Row>
Row* FindRow(const std::string& name);

// Reads the table unless it has been read already.
template <class Table>
Table& ReadOnce(Table& table, const char* url) {
    if (table.Data() && !table.isDue()) return table;
    try {
        table.Reload();
    } catch (const std::exception& e) {
        LogException(e, url);
        table.CountAsFailed();
    }
    return table;
}

}  // namespace client
