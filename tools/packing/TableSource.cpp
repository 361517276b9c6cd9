#include "tools/packing/TableSource.h"

#include <boost/json.hpp>

#include <boost/core/demangle.hpp>

#include "client/tables/AllTables.h"
#include "engine/files/BinaryWriter.h"
#include "engine/json/Json.h"
#include "engine/text/Text.h"
#include "tools/packing/SourceError.h"

namespace packing {
namespace {

using namespace engine;
namespace json = boost::json;

[[noreturn]] void FailColumn(std::string_view name, const json::value& value) {
    throw FormatError(fmt::format("\"{}\" can't be {}", name, WriteJson(value)));
}

template <class Row>
void WriteColumns(BinaryWriter& out, const json::value& row);

// Writes a value in the format that client::RawFileReaderUtils::ReadColumn reads. `value` is null if the column is
// missing; numbers then have the default `usual` of the row's class.
template <class T>
void WriteColumn(BinaryWriter& out, std::string_view name, const json::value* value, const T& usual = {}) {
    if constexpr (std::is_same_v<T, std::string>) {
        if (name == "jsonData" && value && value->is_string() && !value->get_string().empty())
            ParseJson(value->get_string(), name);  // throws if the JSON is invalid, which the client would only ignore
        if (!value || value->is_null())
            out.WriteTableText("");
        else
            out.WriteTableText(value->is_string() ? std::string_view(value->get_string()) : WriteJson(*value));
    } else if constexpr (std::is_same_v<T, bool>) {
        if (value && !value->is_bool()) FailColumn(name, *value);
        out.Write<uint8_t>(value && value->get_bool());
    } else if constexpr (std::is_arithmetic_v<T>) {
        boost::system::error_code error;
        T number = value ? value->to_number<T>(error) : usual;
        if (error) FailColumn(name, *value);
        out.Write<T>(number);
    } else if constexpr (requires { typename T::value_type; }) {
        if (value && !value->is_array()) FailColumn(name, *value);
        out.Write<int32_t>(value ? int32_t(value->get_array().size()) : 0);
        if (value)
            for (const json::value& item : value->get_array()) WriteColumn<typename T::value_type>(out, name, &item);
    } else {
        WriteColumns<T>(out, value ? *value : json::value(json::object()));
    }
}

template <class Row>
void WriteColumns(BinaryWriter& out, const json::value& row) {
    if (!row.is_object()) FailColumn("row", row);
    size_t used = 0;
    static const Row usual{};
    using Members =
        boost::describe::describe_members<Row, boost::describe::mod_public | boost::describe::mod_inherited>;
    boost::mp11::mp_for_each<Members>([&](auto member) {
        const json::value* value = row.get_object().if_contains(member.name);
        used += value != nullptr;
        WriteColumn(out, member.name, value, usual.*member.pointer);
    });
    if (used == row.get_object().size()) return;
    for (auto& [key, value] : row.get_object()) {
        bool known = false;
        boost::mp11::mp_for_each<Members>([&](auto member) { known |= key == member.name; });
        if (!known) throw KeyNotFound(fmt::format("there is no column \"{}\"", std::string_view(key)));
    }
}

struct Table {
    int columns;
    std::string tag;
    void (*write)(BinaryWriter&, const json::value&);
};

// Returns the tables by their path and by the name of their row class.
template <class... Rows>
std::map<std::string, Table> TablesOf(boost::mp11::mp_list<Rows...>) {
    std::map<std::string, Table> tables;
    auto add = [&](const std::string& name, const Table& table) { tables.emplace(ToLower(name), table); };
    auto addRow = [&](const char* url, const std::string& name, const Table& table) {
        add(url, table);
        add(name.substr(name.rfind(':') + 1), table);
    };
    (addRow(Rows::URL, boost::core::demangle(typeid(Rows).name()), {Rows::MAXKEY, Rows::CRC, WriteColumns<Rows>}), ...);
    return tables;
}

const std::map<std::string, Table>& tables() {
    static const std::map<std::string, Table> tables = TablesOf(client::AllTables());
    return tables;
}

}  // namespace

bool IsTable(const std::string& url) {
    return tables().contains(ToLower(url));
}

std::vector<std::string> TableUrls() {
    std::vector<std::string> urls;
    for (auto& [name, table] : tables())
        if (name.starts_with("config/")) urls.push_back(name);
    return urls;
}

Bytes WriteTable(const std::string& url, const std::string& rowName, std::string_view text,
                 const std::string& fileName) {
    auto table = tables().find(ToLower(rowName.empty() ? url : rowName));
    if (table == tables().end())
        throw KeyNotFound(fmt::format("{}: the client has no table \"{}\"", fileName, rowName.empty() ? url : rowName));
    json::value rows = ParseJson(text, fileName);
    if (!rows.is_array()) throw FormatError(fileName + " is not a list of rows");
    BinaryWriter out;
    for (int32_t header : {1, 0, 0, table->second.columns}) out.Write<int32_t>(header);  // version, time, kind, columns
    out.WriteTableText(table->second.tag);
    out.Write<int32_t>(int32_t(rows.get_array().size()));
    std::set<std::string> ids;
    for (size_t i = 0; i < rows.get_array().size(); ++i)
        TellPlace(fmt::format("{}, row {}", fileName, i + 1), [&] {
            const json::value& row = rows.get_array()[i];
            table->second.write(out, row);
            const json::value* id = row.get_object().if_contains("id");
            if (id && !ids.insert(WriteJson(*id)).second)
                throw DuplicateKey(fmt::format("there is a row with the \"id\" {} already", WriteJson(*id)));
        });
    return out.Take();
}

}  // namespace packing
