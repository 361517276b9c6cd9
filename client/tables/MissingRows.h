// The templates behind `FindRow`, which returns null if the table has no such row or can't be read. Included only by
// SharedTable.cpp, which instantiates them for every table.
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
