// The part of the game's configuration that only the scripts have. They register one function that answers all queries:
//
//     Lua.PlinthConfigLookup.SetConfigSource(function(kind, key) return tables[kind][key] end)
//
// and the C++ code queries it: GetItemLookup(12), GetLanguage("shop_title"). If another function is registered, for
// example for another language, all texts are queried again. Scripts can also write rows into C++ tables and provide
// rows that a table lacks. Callers cache the results; this class passes every query to the scripts.
#pragma once

#include "client/script/LuaFunctionTable.h"
#include "client/tables/ActorTables.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/EntityTables.h"
#include "client/tables/WritableTable.h"

namespace client {

class PlinthConfigLookup {
public:
    enum class DataType {
        itemLookup = 0,
        mountLookup = 1,
        buffLookup = 2,
        costMapLookup = 3,
        dropMoneySubIdLookup = 4,
        petNameLookup = 5,
        languageLookup = 6,
        colorAliasLookup = 7,
        monsterLookup = 8
    };
    BOOST_DESCRIBE_NESTED_ENUM(DataType, itemLookup, mountLookup, buffLookup, costMapLookup, dropMoneySubIdLookup,
                               petNameLookup, languageLookup, colorAliasLookup, monsterLookup)
    enum class WritableDataType {
        bodyConfig = 0,
        commonConfig = 1,
        bodyPartConfig = 2,
        effectConfig = 3,
        zhiBaoConfig = 4
    };
    BOOST_DESCRIBE_NESTED_ENUM(WritableDataType, bodyConfig, commonConfig, bodyPartConfig, effectConfig, zhiBaoConfig)

    // ---- called by scripts
    static void SetConfigSource(const ScriptFunction& function);
    static void WriteRawConfig(int dataType, const std::string& subDataType, const std::string& jsonConfig);
    static void CreateConfigFromJson(const std::string& json, const std::string& typeName);
    static void SetOnDataMissingDelegate(
        const Delegate<std::optional<std::string>(const std::string& file, int id)>& function);
    static void SetSkillActionValueFromResultTypeAndLevelFunc(
        const Delegate<std::optional<std::vector<int>>(int skill, int resultType, int level)>& function);
    static std::optional<std::vector<int>> GetSkillActionValueFromResultTypeAndLevel(int skillID, int resultTypeInt,
                                                                                     int skillLevel);

    // ---- called by C++ code. The results are empty if the scripts have no answer. Queries for whole rows throw if no
    // function is registered.
    static std::optional<itemlookup> GetItemLookup(int id);
    static std::optional<MountLookup> GetMountLookup(int id);
    static std::optional<monsterconfig> CreateMonsterConfig(int id);
    static std::optional<std::map<int, int>> GetCostMapConfig(int id);
    // Returns whether the scripts have registered their function. Until then, callers must not cache empty results.
    static bool hasSource() { return bool(configSourceCallback); }
    // Incremented whenever a function is registered, so that callers know when to discard cached names.
    static int edition() { return edition_; }
    // Fills in the row's name and description, for which the scripts are asked once per row, and returns the row.
    static buffconfig* GetBuffConfig(int id, buffconfig* row);
    static int GetDropMoneySubId(int id);
    static std::optional<std::string> GetPetShowName(int petType, int modelId);
    static std::optional<std::string> GetLanguage(const std::string& languageID);
    static std::optional<std::string> GetConfig(int dataType, const std::string& key);

    // Makes a table writable for scripts. The table must exist until the program ends or until it is withdrawn; a later
    // one replaces an earlier one. `subDataType` distinguishes several tables of one type. Rows that scripts wrote
    // earlier are added now.
    static void OfferTable(WritableDataType dataType, IWritableTable& table, const std::string& subDataType = {});
    static void WithdrawTable(const IWritableTable& table) {
        std::erase_if(tables_, [&](const OfferedTable& each) { return each.table == &table; });
    }
    // Registers the function that stores the rows which scripts pass to CreateConfigFromJson for this type. Rows that
    // arrived earlier are stored now.
    static void OfferRows(const std::string& typeName, std::function<void(const std::string& json)> store);
    // Tests the scripts' answers: queries the model tables for a row that no file contains.
    static void onDataMissingUnitTest();
    // Lets the tables get values of skill actions from the scripts through this class.
    static void Install();

    BOOST_DESCRIBE_CLASS(PlinthConfigLookup, (),
                         (SetConfigSource, WriteRawConfig, CreateConfigFromJson, SetOnDataMissingDelegate,
                          SetSkillActionValueFromResultTypeAndLevelFunc, GetSkillActionValueFromResultTypeAndLevel),
                         (), ())

private:
    template <class... K>
    static ScriptTable GetLuaConfigTable(DataType kind, const K&... keys) {
        return configSourceCallback.Call<ScriptTable>(kind, keys...);
    }
    template <class T, class... K>
    static T GetLuaConfig(DataType kind, const K&... keys) {
        return configSourceCallback ? configSourceCallback.Call<T>(kind, keys...) : T();
    }
    static std::optional<std::string> OnDataMissing_Internal(const std::string& file, int id);

    static std::string NameOfTable(int dataType, const std::string& subDataType);  // empty if the type is unknown
    static void KeepWaiting(const std::string& name, const std::string& row);
    static std::vector<std::string> TakeWaiting(const std::string& name);

    struct OfferedTable {
        WritableDataType dataType;
        std::string subDataType;
        IWritableTable* table;
    };
    static inline ScriptFunction configSourceCallback;
    static inline int edition_ = 0;
    static inline std::unordered_set<const buffconfig*> s_HasBuffConfigUpdated;
    static inline Delegate<std::optional<std::string>(const std::string&, int)> onDataMissing;
    static inline Delegate<std::optional<std::vector<int>>(int, int, int)> m_SkillActionValueFromResultTypeAndLevel;
    static inline std::vector<OfferedTable> tables_;
    static inline std::map<std::string, std::function<void(const std::string&)>> rowStores_;
    static inline std::map<std::string, std::vector<std::string>> waitingRows_;
};

}  // namespace client
