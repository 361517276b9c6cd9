/*
 * Turns the answers of the scripts' function into C++ rows and values. A query for a whole row
 * gets a table that is read by position, counted from 1 as in Lua, so the order of the values is
 * an agreement with the scripts. Queries for single values go through GetLuaConfig, which gives an
 * empty value while no function is registered. SetConfigSource begins a new edition by resetting
 * the texts and the set of filled buff rows. Values of skill actions take a path of their own: a
 * separate delegate, which the tables reach through a pointer set by Install.
 */
#include "client/script/PlinthConfigLookup.h"

#include "client/tables/Language.h"
#include "client/tables/TableHost.h"

namespace client {
namespace {

int Int(const ScriptTable& table, int place) {
    return table.Get<int>(place);
}

SharedList<int> ReadArrayFromTable(const ScriptTable& table, int place) {
    return table.Get<std::vector<int>>(place);
}

}  // namespace

void PlinthConfigLookup::Install() {
    // The delegate is looked up at each call, so scripts may set or replace it after this without
    // another Install.
    TableHost::GetSkillActionValue = GetSkillActionValueFromResultTypeAndLevel;
}

void PlinthConfigLookup::SetConfigSource(const ScriptFunction& function) {
    // Stored first, so that a text queried during the steps below already comes from the new
    // function.
    configSourceCallback = function;
    // discards the texts, which may be in the language of an earlier session
    if (TableHost::GetLanguage) Language::Init();
    // While this is null, callers know that texts aren't available yet.
    TableHost::GetLanguage = nullptr;
    // An empty function only ends the old source: texts stay unavailable, and the edition and the
    // marks of filled buff rows change at the next registration.
    if (!function) return;
    TableHost::GetLanguage = GetLanguage;
    // Without this, GetBuffConfig would keep the names and descriptions of the previous function.
    s_HasBuffConfigUpdated.clear();
    ++edition_;
}

std::optional<itemlookup> PlinthConfigLookup::GetItemLookup(int id) {
    ScriptTable answer = GetLuaConfigTable(DataType::itemLookup, id);
    if (!answer || answer.length() == 0) return std::nullopt;
    itemlookup item;
    // The answer doesn't contain the id, so its list begins with the icon at place 1.
    item.id = id;
    item.icon = Int(answer, 1);
    item.color = Int(answer, 2);
    item.dropType = Int(answer, 3);
    item.typo = Int(answer, 4);
    item.name = answer.Get<std::string>(5);
    return item;
}

std::optional<MountLookup> PlinthConfigLookup::GetMountLookup(int id) {
    ScriptTable answer = GetLuaConfigTable(DataType::mountLookup, id);
    if (!answer || answer.length() == 0) return std::nullopt;
    // The values fill the struct by position, so its fields have to stay in the order of the list.
    return MountLookup{Int(answer, 1), answer.Get<float>(2), answer.Get<float>(3), answer.Get<float>(4)};
}

std::optional<monsterconfig> PlinthConfigLookup::CreateMonsterConfig(int id) {
    ScriptTable answer = GetLuaConfigTable(DataType::monsterLookup, id);
    // A list that is too short gives no row at all, rather than one that is partly filled.
    if (!answer || answer.length() < 24) return std::nullopt;
    monsterconfig row;
    row.id = id;
    row.name = answer.Get<std::string>(1);
    int place = 2;
    // Fills places 2 to 15 in the order of this list: turnSpeed from 2, camp from 5,
    // disappear_time from 15. A field added here would also take place 16, which is read
    // separately below.
    for (int monsterconfig::* field :
         {&monsterconfig::turnSpeed, &monsterconfig::bodySpeedWeight, &monsterconfig::monsterType, &monsterconfig::camp,
          &monsterconfig::delayRemove, &monsterconfig::moveSpeed, &monsterconfig::volume,
          &monsterconfig::selectionScale, &monsterconfig::bornBehavior, &monsterconfig::deadBehavior,
          &monsterconfig::playTime, &monsterconfig::shadowType, &monsterconfig::disappear,
          &monsterconfig::disappear_time})
        row.*field = Int(answer, place++);
    row.isBaiShi = Int(answer, 16) != 0;
    row.dropDelay = Int(answer, 17);
    row.showlevel = Int(answer, 18);
    row.footEffect = Int(answer, 19);
    row.shader = answer.Get<std::string>(20);
    row.lootRange = Int(answer, 21);
    row.lootCD = Int(answer, 22);
    row.falseDrop = ReadArrayFromTable(answer, 23);
    row.clientBornBuff = ReadArrayFromTable(answer, 24);
    return row;
}

std::optional<std::map<int, int>> PlinthConfigLookup::GetCostMapConfig(int id) {
    ScriptTable answer = GetLuaConfigTable(DataType::costMapLookup, id);
    int length = answer ? answer.length() : 0;
    if (length == 0) return std::nullopt;
    if (length % 2) throw BadArgument("table length is error");
    std::map<int, int> costs;
    // Reads pairs of key and value: {5, 100, 7, 20} becomes 5 -> 100 and 7 -> 20. If a key occurs
    // twice, the later pair wins.
    for (int i = 1; i < length; i += 2) costs[Int(answer, i)] = Int(answer, i + 1);
    return costs;
}

// Rows are remembered by address, not by id. An unknown id 7 gets "No config found id = 7" as both
// name and description, and counts as filled too.
buffconfig* PlinthConfigLookup::GetBuffConfig(int id, buffconfig* row) {
    if (!row || s_HasBuffConfigUpdated.contains(row)) return row;
    ScriptTable answer = GetLuaConfigTable(DataType::buffLookup, id);
    bool isKnown = answer && answer.length() > 0;
    row->name = isKnown ? answer.Get<std::string>(1) : fmt::format("No config found id = {}", id);
    row->desc = isKnown ? answer.Get<std::string>(2) : row->name;
    // Marked last, so that a row whose query threw is asked for again.
    s_HasBuffConfigUpdated.insert(row);
    return row;
}

int PlinthConfigLookup::GetDropMoneySubId(int id) {
    // Gives 0 while no function is registered.
    return GetLuaConfig<int>(DataType::dropMoneySubIdLookup, id);
}
std::optional<std::string> PlinthConfigLookup::GetPetShowName(int petType, int modelId) {
    return GetLuaConfig<std::optional<std::string>>(DataType::petNameLookup, petType, modelId);
}
std::optional<std::string> PlinthConfigLookup::GetLanguage(const std::string& languageID) {
    return GetLuaConfig<std::optional<std::string>>(DataType::languageLookup, languageID);
}
// Also reaches kinds that have no method of their own here, such as colorAliasLookup. The number
// isn't checked against the enum.
std::optional<std::string> PlinthConfigLookup::GetConfig(int dataType, const std::string& key) {
    return GetLuaConfig<std::optional<std::string>>(DataType(dataType), key);
}

void PlinthConfigLookup::SetSkillActionValueFromResultTypeAndLevelFunc(
    const Delegate<std::optional<std::vector<int>>(int, int, int)>& function) {
    m_SkillActionValueFromResultTypeAndLevel = function;
}
std::optional<std::vector<int>> PlinthConfigLookup::GetSkillActionValueFromResultTypeAndLevel(int skillID,
                                                                                              int resultTypeInt,
                                                                                              int skillLevel) {
    return m_SkillActionValueFromResultTypeAndLevel(skillID, resultTypeInt, skillLevel);
}

}  // namespace client
