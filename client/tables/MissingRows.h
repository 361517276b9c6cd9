// What the game gets for a row that its table lacks: none, as `FindRow` answers. So it does for all rows of a table
// that can't be read, which is logged once. A table is read when somebody first asks for one of its rows.
//
// Only for SharedTable.cpp, which compiles this for every table.
#pragma once

#include "client/tables/SharedTable.h"

namespace client {

template <class Row>
Row* FindRow(int id) {
    return ReadOnce(TableOf<Row>(), Row::URL).Get(id);
}
template <class Row>
Row* FindRow(const std::string& name) {
    static auto& table = *Row::CreateRawDataDictionary().release();
    return ReadOnce(table, Row::URL).Get(name);
}

}  // namespace client
