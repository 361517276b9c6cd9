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

template <class Row>
Row* FindRow(int id) {
    RawDataIntDictionary<Row>& table = TableOf<Row>();
    if (!table.Data()) {
        try {
            table.ReadAll();
        } catch (const std::exception& e) {
            LogException(e, Row::URL);
        }
        if (!table.Data()) table.CreateData(0);
    }
    return table.Get(id);
}

}  // namespace client
