// Rows that scripts write into C++ tables. Rows for a table that doesn't exist yet are kept until it is registered.
#include "client/script/PlinthConfigLookup.h"
#include "engine/core/Attempt.h"
#include "engine/core/Log.h"

namespace client {

void PlinthConfigLookup::OfferTable(WritableDataType dataType, IWritableTable& table, const std::string& subDataType) {
    // Type and subDataType together identify a table, so tables of one type can stand side by side
    // under different names.
    std::erase_if(tables_, [&](const OfferedTable& each) {
        return each.dataType == dataType && each.subDataType == subDataType;
    });
    tables_.push_back({dataType, subDataType, &table});
    // If the scripts set their delegate only later, SetOnDataMissingDelegate does this for the
    // tables already listed, so either order works.
    if (onDataMissing) table.SetMissingRowSource(OnDataMissing_Internal);
    // Outside bodyPartConfig the name leaves out subDataType, so the first table offered of such a
    // type gets all rows kept for that type.
    for (const std::string& row : TakeWaiting(NameOfTable(int(dataType), subDataType)))
        Attempt("a row from the scripts", [&] { table.WriteRow(row); });
}

void PlinthConfigLookup::OfferRows(const std::string& typeName, std::function<void(const std::string& json)> store) {
    // The reference stays valid even if a store registers further types meanwhile, since a
    // std::map doesn't move its elements.
    const auto& kept = rowStores_[typeName] = std::move(store);
    for (const std::string& row : TakeWaiting(typeName)) Attempt("a row from the scripts", [&] { kept(row); });
}

std::string PlinthConfigLookup::NameOfTable(int dataType, const std::string& subDataType) {
    const std::string kind = TypeOf<WritableDataType>().EnumName(dataType);
    // A body part table offered as "wing" gives "bodyPartConfig wing"; other types give their enum
    // name alone.
    return dataType == int(WritableDataType::bodyPartConfig) ? kind + " " + subDataType : kind;
}

// Keeps a row until its table is registered, since scripts may be ready before the owner of the table is.
void PlinthConfigLookup::KeepWaiting(const std::string& name, const std::string& row) {
    // The limit holds for each name separately; further rows are dropped.
    constexpr size_t most = 10000;
    std::vector<std::string>& rows = waitingRows_[name];
    // Warns at the first row only, and again if rows gather anew after TakeWaiting has removed the
    // list.
    if (rows.empty()) LogWarning("rows of \"{}\" are kept until their table is registered", name);
    if (rows.size() < most) rows.push_back(row);
}

std::vector<std::string> PlinthConfigLookup::TakeWaiting(const std::string& name) {
    // Taking the list out of the map before its rows are stored means that each is handed over
    // once.
    auto waiting = waitingRows_.extract(name);
    return waiting ? std::move(waiting.mapped()) : std::vector<std::string>();
}

void PlinthConfigLookup::WriteRawConfig(int dataType, const std::string& subDataType, const std::string& jsonConfig) {
    for (const OfferedTable& each : tables_) {
        bool isNamed = each.dataType != WritableDataType::bodyPartConfig || each.subDataType == subDataType;
        // The first match gets the row. Only body part tables are told apart by subDataType.
        if (int(each.dataType) == dataType && isNamed) return each.table->WriteRow(jsonConfig);
    }
    const std::string name = NameOfTable(dataType, subDataType);
    // A number outside the enum has no name, and its row is dropped.
    if (!name.empty()) KeepWaiting(name, jsonConfig);
}

void PlinthConfigLookup::CreateConfigFromJson(const std::string& json, const std::string& typeName) {
    if (auto store = rowStores_.find(typeName); store != rowStores_.end())
        store->second(json);
    else
        KeepWaiting(typeName, json);
}

void PlinthConfigLookup::SetOnDataMissingDelegate(
    const Delegate<std::optional<std::string>(const std::string&, int)>& function) {
    onDataMissing = function;
    for (const OfferedTable& each : tables_) each.table->SetMissingRowSource(OnDataMissing_Internal);
}

std::optional<std::string> PlinthConfigLookup::OnDataMissing_Internal(const std::string& file, int id) {
    // Id 0 stands for no row, so the scripts aren't asked about it.
    return id == 0 ? std::nullopt : onDataMissing(file, id);
}

void PlinthConfigLookup::onDataMissingUnitTest() {
    // Relies on the order of the enum: bodyConfig, commonConfig and bodyPartConfig are tested, the
    // later types are not. The id -1 gets past the test for 0 in OnDataMissing_Internal, so the
    // query reaches the scripts.
    for (const OfferedTable& each : tables_)
        if (each.dataType <= WritableDataType::bodyPartConfig) each.table->HasRow(-1);
}

}  // namespace client
