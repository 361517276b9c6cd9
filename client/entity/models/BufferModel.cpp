#include "client/entity/models/BufferModel.h"

#include "client/net/AttributeStructs.h"
#include "client/script/PlinthConfigLookup.h"
#include "client/tables/SharedTable.h"
#include "client/tables/TableHost.h"

namespace client {
namespace {

template <class Row>
auto& Table() {
    return ReadOnce(TableOf<Row>(), Row::URL);
}

}  // namespace

buffconfig* BufferModel::GetBuffer(int id) {
    buffconfig* row = FindRow<buffconfig>(id);
    try {
        return PlinthConfigLookup::GetBuffConfig(id, row);
    } catch (const std::exception& e) {  // the buff works without its name
        static std::set<int> told;
        if (told.insert(id).second) LogException(e, fmt::format("the name of buff {}", id));
        return row;
    }
}

const buff_effect_extra_prop* BufferModel::GetEffectExtraProp(int effectType) {
    return FindRow<buff_effect_extra_prop>(effectType);
}

uint32_t BufferModel::buffEffect2AbnormalClearFlag() {
    uint32_t caused = 0;
    for (const buff_effect_extra_prop& row : Table<buff_effect_extra_prop>().GetData())
        caused |= uint32_t(row.abnormalFlag);
    return ~caused;
}

void BufferModel::StartupApplication() {
    TableHost::GetBuff = [](int id) { return Instance().GetBuffer(id); };
    otherPlayerbufferStruct::attachEffectWithLayer = [](uint8_t effectType) {
        const buff_effect_extra_prop* row = GetEffectExtraProp(effectType);
        return row && row->attachEffectWithLayer;
    };

    PlinthConfigLookup::OfferRows("buffconfig", [](const std::string& json) {
        buffconfig row = ReadJson<buffconfig>(json, "buffconfig");
        row.DoneRead("");
        // Keep name and description: the scripts are asked for them only once.
        if (const buffconfig* present = Table<buffconfig>().Get(row.id)) {
            row.name = present->name;
            row.desc = present->desc;
        }
        Table<buffconfig>().Write(std::move(row));
    });
    PlinthConfigLookup::OfferRows("buff_effect_lua_should_care", [](const std::string& json) {
        Table<buff_effect_lua_should_care>().Write(
            ReadJson<buff_effect_lua_should_care>(json, "buff_effect_lua_should_care"));
    });
    PlinthConfigLookup::OfferRows("buff_effect_extra_prop", [](const std::string& json) {
        Table<buff_effect_extra_prop>().Write(ReadJson<buff_effect_extra_prop>(json, "buff_effect_extra_prop"));
    });
}

}  // namespace client
