/*
 * Answers script queries by searching the entity world and copying the requested attributes into
 * Lua tables. Scripts first store a layout with SetEntityResultAttr; the table queries then look
 * it up by `retKey` through Layout and fill each table with EntityToLuaTable. Queries about single
 * creatures go by lookup id instead and return the creature itself.
 */
#include "client/script_api/entity/EntityQueries.h"

#include "client/entity/world/EntityWorld.h"
#include "client/scene/MapHelper.h"
#include "engine/core/Lists.h"
#include "engine/lua/ScriptCall.h"

namespace client {

// ---- returning entities as tables

const std::vector<int>& EntityQueries::Layout(int retKey) {
    // Uses find because operator[] would insert an empty layout for an unknown key and hide the
    // mistake.
    auto found = s_EntityResultAttr.find(retKey);
    if (found == s_EntityResultAttr.end()) throw BadArgument(fmt::format("there is no entity result {}", retKey));
    return found->second;
}

ScriptTable EntityQueries::EntityToLuaTable(Creature& inputEnt, const std::vector<int>& keys, bool withTransform) {
    ScriptTable table = ScriptTable::New();
    // Reads pairs: {6, 8, 14, -2} gives kind 6 with attribute 8, then kind 14 with attribute -2.
    // The attribute number is also the key in the table.
    for (size_t i = 0; i < keys.size(); i += 2) {
        const auto key = [&] { return At(keys, std::ptrdiff_t(i) + 1); };
        switch (eDataType(keys[i])) {
            case eDataType::Int:
                table.Set(key(), inputEnt.GetAttrInt(key()));
                break;
            case eDataType::UInt:
                table.Set(key(), inputEnt.GetAttrUInt(key()));
                break;
            case eDataType::Int64:
                table.Set(key(), inputEnt.GetAttrLong(key()));
                break;
            case eDataType::UInt64:
                table.Set(key(), inputEnt.GetAttrULong(key()));
                break;
            case eDataType::String:
                table.Set(key(), inputEnt.GetAttrString(key()));
                break;
            // An unknown kind is skipped, so its attribute is missing from the table.
            default:
                break;
        }
    }
    if (withTransform) {
        // These keys are strings and can't collide with the attributes, whose keys are integers.
        table.Set("pos", inputEnt.GetPosition3D());
        table.Set("dir", inputEnt.TargetDir());
    }
    table.Set("cid", inputEnt.objectLookupID);
    return table;
}

ScriptTable EntityQueries::GetEntityAttr(int64_t handle, int retKey, bool withTransform) {
    Creature* found = TheEntityWorld().FindEntity(handle);
    // Returns before the layout is looked up, so an unknown `retKey` goes unnoticed while the
    // entity doesn't exist. The two searches below look it up first and throw even if they would
    // find nothing.
    if (!found) return {};
    return EntityToLuaTable(*found, Layout(retKey), withTransform);
}

ScriptTable EntityQueries::CollideClosestEntity(int64_t handle, int retKey, int typo, bool withTransform,
                                                bool checkSelectable, float sqrDistance, float& distance) {
    const std::vector<int>& layout = Layout(retKey);
    // nothing matches a mask of 0: without checkSelectable, no entity is found
    const int wanted = checkSelectable ? typo : 0;
    Creature* found = TheEntityWorld().CollideClosestEntity(handle, wanted, sqrDistance, true, distance);
    if (!found) return {};
    return EntityToLuaTable(*found, layout, withTransform);
}

ScriptTable EntityQueries::CollideEntity(int retKey, int typo, bool withTransform, bool checkSelectable,
                                         bool checkAbnormal, uint32_t checkAbnormalFlag, uint32_t checkAbnormalValue) {
    const std::vector<int>& layout = Layout(retKey);
    ScriptTable list = ScriptTable::New();
    if (!checkSelectable || !checkAbnormal) return list;
    int count = 0;
    // With flag 6 and value 2, an entity needs condition bit 2 set and bit 4 clear. `count` rises
    // before use, so the list starts at 1, as Lua expects.
    for (auto& [handle, creature] : TheEntityWorld().entities())
        if (creature && creature->IsCollider2DLogicFlag(typo) && creature->IsSelectable() &&
            creature->CheckAbnormalCondition(checkAbnormalFlag) == checkAbnormalValue)
            list.Set(++count, EntityToLuaTable(*creature, layout, withTransform));
    return list;
}

// ---- queries about single creatures

int64_t EntityQueries::HasEntityOfType(int type) {
    const Creature* found = TheEntityWorld().FindEntityTypeID(-1, {type});
    // This is the configuration id, not the handle that GetEntityAttr takes.
    return found ? found->entityID() : 0;
}

bool EntityQueries::IsCreatureValid(int id) {
    Creature* creature = nullptr;
    return Creature::GetObject(id, creature);
}

Creature* EntityQueries::Find(int id, const char* className) {
    Creature* creature = nullptr;
    // The class is checked only after the lookup has succeeded, so no null pointer is
    // dereferenced.
    return Creature::GetObject(id, creature) && IsOfClass(*creature, className) ? creature : nullptr;
}

// ---- where the local player stops when walking to a creature

// Takes the first of these positions that is reachable: beside the creature on the player's side, a step in front of
// it, its own position.
void EntityQueries::Creaute_NearbyPosition(int id, float& x, float& z) {
    constexpr float gap = 0.5f;
    Creature *player = EntityManager::MainPlayer(), *creature = nullptr;
    if (!player) throw MissingObject("Creaute_NearbyPosition player = null");
    if (!Creature::GetObject(id, creature)) throw MissingObject("Creaute_NearbyPosition o = null");
    const Vec3 there = creature->GetPosition3D(), here = player->GetPosition3D();
    // Centre distance at which the two stand `gap` apart: radii of 1 and 0.5 give a reach of 2.
    const float reach = creature->collisionRadius() + player->collisionRadius() + gap, way = Distance(there, here);
    // Writes x and z even if the place can't be reached. When every attempt fails, the last one,
    // the creature's own position, therefore remains.
    const auto take = [&](const Vec3& place) {
        x = place.x;
        z = place.z;
        return MapHelper::CanMove(x, z);
    };
    // A player who is already within reach stays put, whatever CanMove says. Otherwise `way` is at
    // least `reach`, hence above 0, and the division is valid. With reach 2 and way 8, the first
    // attempt lies a quarter of the way from the creature to the player.
    if (way < reach)
        take(here);
    else
        take(there + (here - there) * (reach / way)) || take(there + creature->GetForward()) || take(there);
}

}  // namespace client
