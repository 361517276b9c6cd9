// The tables that the whole client shares, one for each type of row:
//
//     if (monstertype* type = FindRow<monstertype>(3)) ...
//
// Each is read on its first use. One that can't be read is told once, and then counts as empty.
#pragma once

#include "client/tables/TableRow.h"
#include "engine/core/Log.h"

namespace client {

template <class Row>
RawDataIntDictionary<Row>& TableOf() {
    static auto& table = *Row::CreateRawDataIntDictionary().release();
    return table;
}

// The same for rows that are known by a name.
template <class Row>
RawDataDictionary<std::string, Row>& NamedTableOf() {
    static auto& table = *Row::CreateRawDataDictionary().release();
    return table;
}

template <class Table>
Table& ReadOnce(Table& table, const char* url) {
    if (table.Data()) return table;
    try {
        table.ReadAll();
    } catch (const std::exception& e) {
        LogException(e, url);
    }
    if (!table.Data()) table.CreateData(0);
    return table;
}

template <class Row>
Row* FindRow(int id) {
    return ReadOnce(TableOf<Row>(), Row::URL).Get(id);
}
template <class Row>
Row* FindRow(const std::string& name) {
    return ReadOnce(NamedTableOf<Row>(), Row::URL).Get(name);
}

}  // namespace client
