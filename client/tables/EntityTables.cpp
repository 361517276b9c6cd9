#include "client/tables/EntityTables.h"

#include "client/tables/BuffEffectTables.h"
#include "client/tables/TableHost.h"
#include "engine/core/Log.h"
#include "engine/json/Records.h"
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

float SquaredMetres(int centimetres) {
    float metres = centimetres * 0.01f;
    return metres * metres;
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

void entity_hud_option::DoneRead(const std::string&) {
    for (const entity_hud_option_entity_conf& item : entity_conf)
        if (!entity_dict.emplace(item.id, item).second)
            throw DuplicateKey(fmt::format("entity_hud_option {}: entity {} stands twice", id, item.id));
    entity_conf = nullptr;
}

void pet_common_config::DoneRead(const std::string&) {
    SharedTargetAware = shared_target_aware * 0.01f;
    RetargetPlayerRadius = SquaredMetres(retarget_player_radius);
    if (follow_skill_radius.size() < 2)
        return LogError("pet_common_config {}: follow_skill_radius has {} of 2 values", id, follow_skill_radius.size());
    MinTeleportRange = SquaredMetres(follow_skill_radius[0]);
    MaxTeleportRange = SquaredMetres(follow_skill_radius[1]);
}

void camera_config::DoneRead(const std::string&) {
    if (!jsonData.empty()) userData = ReadJson<camera_user_data>(jsonData, fmt::format("camera {}", id));
}

}  // namespace client
