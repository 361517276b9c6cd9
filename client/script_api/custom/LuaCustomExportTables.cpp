// Attributes and buffs as plain tables, and functions that take whole lists from scripts.
#include "client/entity/casts/SkillControl.h"
#include "client/entity/control/AttributeListeners.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/skills/CreatureSkills.h"
#include "client/entity/world/EntityManager.h"
#include "client/entity/world/EntityWorld.h"
#include "client/script_api/SkillInterface.h"
#include "client/script_api/custom/Export.h"
#include "client/script_api/custom/LuaCustomExport.h"
#include "client/script_api/entity/EntityBuffInterface.h"

namespace client {

using script::Get;

// ---- buffs

static ScriptTable ToTable(const otherPlayerbufferStruct& buff, bool withSource) {
    ScriptTable table = ScriptTable::New();
    table.Set("handle", buff.buff_handle);
    table.Set("id", buff.id);
    table.Set("time", double(buff.reset_time));
    table.Set("count", buff.effectCount());
    table.Set("layer", buff.layer);
    // PushEverything leaves the source out, while lists made by WantedBuffs contain it.
    if (withSource) table.Set("src_handle", buff.src_handle);
    return table;
}

static bool IsWanted(const otherPlayerbufferStruct& buff, const entityscriptoptions& options) {
    // Only the ID and the effect types are handed over, so the choice can't depend on the buff's
    // time, count or layer.
    ReceivedBuff received{buff.id, {}};
    for (const otherPlayerbufferStruct_Effect& effect : buff.effects) received.effectTypes.push_back(effect.type);
    return options.CheckToLua(received);
}

// Returns the buffs that scripts have asked for, each at its index in the record. Returns a null table if the record
// has no buffs or scripts haven't asked for any.
static ScriptTable WantedBuffs(const EntityAttribute& record, const entityscriptoptions& options) {
    // At least one of the three lookups must be set, otherwise the record's buffs aren't examined
    // at all.
    const bool cares = options.buff_lua_should_care_lookup || options.buff_effect_lua_should_care_lookup ||
                       options.buff_groupId_lua_should_care_lookup;
    if (!cares || record.buffs.empty()) return {};
    ScriptTable list = ScriptTable::New();
    // Buffs that aren't wanted leave gaps: if the first and third of three are wanted, the list
    // has the keys 1 and 3, so scripts can't rely on its length or on ipairs. If none is wanted,
    // the result is an empty table, not a null one.
    for (size_t i = 0; i < record.buffs.size(); ++i)
        if (IsWanted(*record.buffs[i], options)) list.Set(int(i + 1), ToTable(*record.buffs[i], true));
    return list;
}

// ---- attributes

static void Store(ScriptTable& table, const EntityAttribute& record, int key, eDataType type) {
    switch (type) {
        case eDataType::UInt:
            return table.Set(key, record.GetUInt(key));
        case eDataType::Int64:
            return table.Set(key, record.GetLong(key));
        case eDataType::UInt64:
            return table.Set(key, record.GetULong(key));
        case eDataType::Float:
            return table.Set(key, record.GetFloat(key));
        case eDataType::String:
            return table.Set(key, record.GetString(key));
        default:
            // This range relies on the order of eDataType: a type from Bool to Int without a case
            // above is read by GetInt. A type outside it is logged and stored as 0, so the key
            // still exists in the table.
            if (type >= eDataType::Bool && type <= eDataType::Int) return table.Set(key, record.GetInt(key));
            LogError("unknown type {}", key);
            table.Set(key, 0);
    }
}

// Stores the record's attributes with these keys in the table. `entity` and `current` are only used for logging.
template <class Entity>
static void StoreAll(ScriptTable& table, const EntityAttribute& record, const std::vector<int>& keys, Entity entity,
                     int& current) {
    const AttributeTypes* types = record.typelookup();
    // The record's class chooses between the two fallbacks: an actor_attr gets the types of
    // "actor", any other record those of "monster".
    if (!types)  // records that scripts have created don't contain the types of their attributes
        types = &AttributeListeners::TypesOf(dynamic_cast<const actor_attr*>(&record) ? "actor" : "monster");
    for (int key : keys) {
        // Set before the lookup and the store, so that LoggingKey names the right attribute if one
        // of them fails.
        current = key;
        // A key without a known type is logged and skipped, and the remaining keys are still
        // stored.
        if (auto type = types->find(key); type != types->end())
            Store(table, record, key, type->second);
        else
            LogError("unable to find attr from lookup {} of entity {}", key, entity);
    }
}

// Calls `work`, which stores the key of the current attribute in its argument. If it fails, logs that key, because the
// error doesn't contain it.
template <class Work>
static int LoggingKey(Work work) {
    // It stays 0 until the first attribute is reached, so "key was 0" can also mean that an
    // argument was wrong.
    int key = 0;
    try {
        return work(key);
    } catch (const std::exception&) {
        LogError("key was {}", key);
        // Rethrows the same exception, so that logging doesn't change the error that callers see.
        throw;
    }
}

// ---- reading the arguments of a call, and the exported functions

static std::vector<SkillInterface::Row> GetRows(lua_State* state, int index) {
    return Get<std::vector<SkillInterface::Row>>(state, index);
}

static const EntityAttribute& RecordOf(lua_State* state) {
    // The reference stays valid, since the entity holds the record, too.
    if (const auto record = Get<CountedPtr<EntityAttribute>>(state, 1)) return *record;
    throw BadArgument("an entity's record is wanted here, not nil");
}

// Pushes a table of the attributes that scripts have chosen for this kind of entity.
static int PushAttributes(lua_State* state, int& currentKey) {
    const EntityAttribute& record = RecordOf(state);
    const int kind = Get<int>(state, 2), flags = Get<int>(state, 3);
    const entityscriptoptions* options = CommonConfigModel::GetEntityscriptoptions(kind);
    // If the kind has no options or no attribute list, the script gets no result, whereas
    // entity_buffs_totable raises an error when the options are missing.
    if (!options || !EntityBuffInterface::HasAttributeList(kind)) return 0;
    ScriptTable table = ScriptTable::New();
    StoreAll(table, record, options->totable_options, kind, currentKey);
    // Only the lowest bit counts: flags of 1 or 3 ask for buffs, 0 or 2 don't. The key "buffs" is
    // left out when WantedBuffs returns a null table.
    if (const ScriptTable list = flags & 1 ? WantedBuffs(record, *options) : ScriptTable()) table.Set("buffs", list);
    script::Push(state, table);
    return 1;
}

static int PushEverything(lua_State* state, int& currentKey) {
    const int64_t handle = Get<int64_t>(state, 1);
    const int flags = Get<int>(state, 2), buffFlags = Get<int>(state, 3);
    // The record comes from the world by its handle, not from the script, and the script options
    // play no part: all its keys and buffs can be copied.
    const CountedPtr<entity_attr> record = TheEntityWorld().FindAttr(handle);
    if (!record) throw MissingObject(fmt::format("there is no entity {}", handle));
    ScriptTable table = ScriptTable::New();
    // The two flags work separately, so with both at 0 the script gets an empty table, not nil.
    if (flags & 1) StoreAll(table, *record, record->keys(), handle, currentKey);
    if (buffFlags & 1 && !record->buffs.empty()) {
        ScriptTable list = ScriptTable::New();
        // No buff is filtered out, so these indices have no gaps.
        for (size_t i = 0; i < record->buffs.size(); ++i) list.Set(int(i + 1), ToTable(*record->buffs[i], false));
        table.Set("buffs", list);
    }
    script::Push(state, table);
    return 1;
}

void LuaCustomExport::BindTables() {
    Export<2>("entity_buffs_totable", [](lua_State* state) {
        const EntityAttribute& record = RecordOf(state);
        const int kind = Get<int>(state, 2);
        const entityscriptoptions* options = CommonConfigModel::GetEntityscriptoptions(kind);
        if (!options) throw BadArgument(fmt::format("there are no script options for entities of kind {}", kind));
        const ScriptTable list = WantedBuffs(record, *options);
        if (list) script::Push(state, list);
        return list ? 1 : 0;
    });
    Export<2>("entity_effs_totable", [](lua_State* state) -> int {
        Get<CountedPtr<EntityAttribute>>(state, 1);
        Get<double>(state, 2);
        throw NotImplemented("entity_effs_totable is not implemented");
    });
    // The outer lambda captures nothing, as Export requires. The key lives in LoggingKey and is
    // passed on by reference, so it is still known when an exception arrives there.
    Export<3>("entity_attr_totable",
              [](lua_State* state) { return LoggingKey([&](int& key) { return PushAttributes(state, key); }); });
    Export<3>("entity_handle_totable",
              [](lua_State* state) { return LoggingKey([&](int& key) { return PushEverything(state, key); }); });

    Export<1>("TableToObjectArray", [](lua_State* state) {
        script::Push(state, script::GetNestedList(state, 1));
        return 1;
    });
    Export<2>("GameInterface_InitWithNetSkillList", [](lua_State* state) {
        // Scripts pass refresh first and the rows second, the reverse of the C++ parameters.
        SkillInterface::InitWithNetSkillList(GetRows(state, 2), Get<int>(state, 1));
        return 0;
    });
    Export<1>("GameInterface_Creature_UpdateWithNetSkillList", [](lua_State* state) {
        SkillInterface::UpdateWithNetSkillList(GetRows(state, 1));
        return 0;
    });
    Export<3>("GameInterface_Creature_InitWithNetSkillList", [](lua_State* state) {
        // The rows are read only after the creature is found, so for an unknown ID they aren't
        // checked. Scripts pass the ID, then refresh, then the rows.
        if (Creature* creature =
                FindOrLog(Get<int>(state, 1), "GameInterface_Creature_InitWithNetSkillList creature is Null"))
            SkillInterface::InitWithNetSkillList(creature, GetRows(state, 3), Get<int>(state, 2));
        return 0;
    });
    Export<2>("GameInterface_Creature_UpdateEntitySkill", [](lua_State* state) {
        // Takes a list of rows, unlike SkillInterface::UpdateEntitySkill with its single row, and
        // goes straight to the creature's skills, without the CacheSkillAssets call that follows
        // an update of the player.
        if (Creature* creature =
                FindOrLog(Get<int>(state, 1), "GameInterface_Creature_UpdateEntitySkill unable to find creature"))
            creature->skills().UpdateWithNetSkillList(GetRows(state, 2));
        return 0;
    });
}

}  // namespace client
