#include "client/entity/world/EntityCreation.h"

#include "client/entity/drops/ClientEntityManager.h"
#include "client/entity/world/EntityFactory.h"
#include "client/entity/world/EntityManager.h"
#include "client/entity/world/EntityWorld.h"

namespace client {

// ---- creating records of attributes

template <class Record>
static CountedPtr<Record> NewRecord() {
    CountedPtr<Record> record = EntityAttribute::Get<Record>();
    record->set_handle(EntityCreation::GenerateClientHandle());
    return record;
}
CountedPtr<actor_attr> EntityCreation::NewPlayerAttr() {
    return NewRecord<actor_attr>();
}
CountedPtr<monster_attr> EntityCreation::NewMonsterAttr() {
    return NewRecord<monster_attr>();
}

CountedPtr<monster_attr> EntityCreation::GenMonsterAttr(const std::string& name, int modelID, float x, float y,
                                                        float dir, int ID, int type) {
    CountedPtr<monster_attr> record = NewMonsterAttr();
    record->set_name(name);
    record->set_type(type);
    record->SetInt(creature_def::P_MODELID, modelID);
    record->SetInt(entity_def::P_POS_X, LowBits<int>(x * EntityDefines::METER_TO_CMETER));
    record->SetInt(entity_def::P_POS_Y, LowBits<int>(y * EntityDefines::METER_TO_CMETER));
    record->SetInt(entity_def::P_DIR, LowBits<int>(dir));
    record->SetInt(entity_def::P_ID, ID);
    return record;
}

CountedPtr<monster_attr> EntityCreation::GenClientDropAttr(const std::string& name, int awardType, int awardId,
                                                           int count, int x, int y, int type) {
    CountedPtr<monster_attr> record = NewMonsterAttr();
    record->set_name(name);
    record->set_type(type);
    record->SetInt(entity_def::P_POS_X, x);
    record->SetInt(entity_def::P_POS_Y, y);
    record->SetInt(entity_def::C_DROP_AWARD_TYPE, awardType);
    record->SetInt(entity_def::C_DROP_AWARD_ID, awardId);
    record->SetInt(entity_def::C_DROP_COUNT, count);
    return record;
}

// ---- creating and removing entities

int EntityCreation::CreateEntity(const CountedPtr<entity_attr>& attr, const ScriptTable& luaTable, int teamID) {
    EntityManager& world = TheEntityWorld();
    Creature& made = EntityFactory::Spawn(attr, luaTable, teamID);
    const int id = made.objectLookupID;  // read now: scripts that are notified by AddEntity may remove the entity at
                                         // once
    world.AddEntity(made.handle(), made);
    return id;
}

int EntityCreation::CreateClientEntity(int type, const ScriptTable& luaTable, bool withVisibleCheck) {
    CountedPtr<monster_attr> record = NewMonsterAttr();
    record->set_type(type);
    return CreateClientEntity(CountedPtr<creature_attr>(record), luaTable, withVisibleCheck);
}

int EntityCreation::CreateClientEntity(const CountedPtr<creature_attr>& attr, const ScriptTable& luaTable,
                                       bool withVisibleCheck) {
    ClientEntityManager& clientEntities = ClientEntityManager::Of(TheEntityWorld());
    if (withVisibleCheck && attr && clientEntities.IsChecked(attr->handle()))
        throw BadArgument(fmt::format("there is a client entity {} already", attr->handle()));
    Creature& creature = EntityFactory::Spawn(attr, luaTable, -1);
    const int id = creature.objectLookupID;  // read now: scripts that are notified by AddEntity may remove the entity
                                             // at once
    clientEntities.AddEntity(creature, withVisibleCheck);
    if (Creature* made = nullptr; !withVisibleCheck && Creature::GetObject(id, made))
        made->SetAlwaysVisible(true, true, false, true);
    return id;
}

void EntityCreation::RemoveClientEntity(int id, float delay) {
    if (Creature* creature = nullptr; Creature::GetObject(id, creature))
        RemoveClientEntity(creature->handle(), delay);
    else
        LogError("RemoveClientNPC object not found :{}", id);
}
void EntityCreation::RemoveClientEntity(int64_t handle, float delay) {
    TheEntityWorld().RemoveEntity(handle, delay, false);
}
void EntityCreation::RemoveAllClientEntity() {
    ClientEntityManager::Of(TheEntityWorld()).RemoveAllEntity();
}

}  // namespace client
