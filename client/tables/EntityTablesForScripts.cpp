// Decides which buffs and attribute changes are reported to the scripts.
#include "client/tables/BuffEffectTables.h"
#include "client/tables/EntityTables.h"
#include "client/tables/TableHost.h"
#include "engine/render/PropertySheet.h"

namespace client {
namespace {

void MoveToLookup(SharedList<int>& list, entityscriptoptions::Lookup& lookup) {
    if (list) lookup.emplace(list.begin(), list.end());
    list = nullptr;
}

bool Has(const entityscriptoptions::Lookup& lookup, int value) {
    return lookup && lookup->contains(value);
}

}  // namespace

void entityscriptoptions::DoneRead(const std::string&) {
    MoveToLookup(buff_lua_should_care, buff_lua_should_care_lookup);
    MoveToLookup(buff_effect_lua_should_care, buff_effect_lua_should_care_lookup);
    MoveToLookup(buff_groupId_lua_should_care, buff_groupId_lua_should_care_lookup);
    MoveToLookup(eff_lua_should_care, eff_lua_should_care_lookup);
    if (!battleSceneMaterialKeyword.empty()) m_BattleSceneMaterialKeywordHash = PropertyId(battleSceneMaterialKeyword);
}

void entityscriptoptions::SetAttrChangeLuaEvent(const std::optional<std::vector<int>>& attributes) {
    if (attributes) attr_change_event_lookup.emplace(attributes->begin(), attributes->end());
}

bool entityscriptoptions::HasAttrChangeLuaEvent(int attribute) const {
    return Has(attr_change_event_lookup, attribute);
}

bool entityscriptoptions::CheckToLua(const ReceivedBuff& buff) const {
    for (int type : buff.effectTypes)
        if (Has(buff_effect_lua_should_care_lookup, type)) return true;
    if (Has(buff_lua_should_care_lookup, buff.buffID)) return true;
    if (!buff_groupId_lua_should_care_lookup) return false;
    const buffconfig* row = TableHost::Ask(TableHost::GetBuff, buff.buffID);
    return row && Has(buff_groupId_lua_should_care_lookup, row->groupId);
}

}  // namespace client
