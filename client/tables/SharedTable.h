// The tables that the whole client shares, one for each type of row:
//
//     if (monstertype* type = FindRow<monstertype>(3)) ...
//
// Each is read on its first use. One that can't be read is told, and counts as empty until another bundle is open.
#pragma once

#include "client/tables/TableRow.h"
#include "engine/core/Log.h"

namespace client {

// Compiled in SharedTable.cpp, once for each of AllTables.
template <class Row>
RawDataIntDictionary<Row>& TableOf();
template <class Row>
Row* FindRow(int id);
// For rows that are known by a name.
template <class Row>
Row* FindRow(const std::string& name);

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
