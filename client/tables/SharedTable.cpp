#include "client/tables/SharedTable.h"

#include "client/tables/AllTables.h"
#include "client/tables/MissingRows.h"

namespace client {

template <class Row>
RawDataIntDictionary<Row>& TableOf() {
    static auto& table = *Row::CreateRawDataIntDictionary().release();
    return table;
}

namespace {

struct ReadAndFind {
    const void *table, *find;
};
template <class Row>
ReadAndFind Compile() {
    if constexpr (std::is_same_v<decltype(Row::id), int>) {
        Row* (*find)(int) = FindRow<Row>;
        return {reinterpret_cast<const void*>(TableOf<Row>), reinterpret_cast<const void*>(find)};
    } else {
        Row* (*find)(const std::string&) = FindRow<Row>;
        return {nullptr, reinterpret_cast<const void*>(find)};
    }
}
// Taking the addresses instantiates the templates, so that code which only includes the declarations can link to them.
template <class... Rows>
auto CompileAll(boost::mp11::mp_list<Rows...>) {
    return std::array{Compile<Rows>()...};
}
[[gnu::used]] const auto compiled = CompileAll(AllTables());

}  // namespace
}  // namespace client
