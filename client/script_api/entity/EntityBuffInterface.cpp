#include "client/script_api/entity/EntityBuffInterface.h"

#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/control/BufferControl.h"
#include "client/entity/models/BufferModel.h"
#include "client/entity/models/CommonConfigModel.h"
#include "client/entity/stateeffects/StateEffectManager.h"
#include "client/entity/world/EntityWorld.h"
#include "engine/core/Time.h"
#include "engine/json/Records.h"

namespace client {

using Buff = CountedPtr<otherPlayerbufferStruct>;

static Buff NewBuff(int id, int64_t handle, int layer, int level) {
    Buff buff = otherPlayerbufferStruct::Create();
    buff->id = id;
    buff->buff_handle = handle;
    buff->layer = uint8_t(layer);
    buff->level = uint8_t(level);
    return buff;
}

// ---- buffs on creatures

bool EntityBuffInterface::Creature_AddBuff(int id, int BuffID, int64_t BuffHandle, int BuffLayer) {
    Creature* creature = FindOrLog(id, "Creature_AddBuff unable to find creatue");
    if (creature) creature->buffs().AddBuffer(NewBuff(BuffID, BuffHandle, BuffLayer, 0));
    return creature;
}

int64_t EntityBuffInterface::Creature_AddBuff(int id, int BuffID, int layer, int level) {
    Creature* creature = FindOrLog(id, "Creature_AddBuff unable to find creatue");
    if (!creature) return BufferControl::BUFF_HANDLE_NONE;
    const int64_t handle = BufferControl::GenerateClientBufferHandle();
    creature->buffs().AddBuffer(NewBuff(BuffID, handle, layer, level));
    return handle;
}

bool EntityBuffInterface::Creature_RemoveBuff(int id, int64_t BuffHandle) {
    Creature* creature = FindOrLog(id, "Creature_RemoveBuff unable to find creatue");
    if (creature) creature->buffs().RemoveBuffer(BuffHandle, true);
    return creature;
}

int64_t EntityBuffInterface::Creature_StartBuffEffect(int id, int BuffID) {
    Creature* creature = FindOrLog(id, "Creature_StartBuffEffect unable to find creatue");
    if (!creature) return BufferControl::BUFF_HANDLE_NONE;
    const buffconfig* config = BufferModel::Instance().GetBuffer(BuffID);
    if (!config) throw BadArgument(fmt::format("there is no buff {}", BuffID));
    const int64_t handle = BufferControl::GenerateClientBufferHandle();
    creature->stateEffect()->ShowBuff(handle, *config);
    return handle;
}

bool EntityBuffInterface::Creature_EndBuffEffect(int id, int64_t BuffHandle) {
    Creature* creature = FindOrLog(id, "Creature_EndBuffEffect unable to find creatue");
    if (!creature) return false;
    creature->stateEffect()->HideBuff(BuffHandle);
    return true;
}

Buff EntityBuffInterface::Creature_TestBuffer(int id, int64_t buffHandle) {
    Buff buff = otherPlayerbufferStruct::Create();
    buff->src_handle = buffHandle;
    return buff;
}

int64_t EntityBuffInterface::AddOtherPlayerbufferStructFromJson(int creatureID, const std::string& json) {
    Creature& creature = FindOrThrow(creatureID, "AddOtherPlayerbufferStructFromJson object not found");
    Buff buff = otherPlayerbufferStruct::Create();
    buff->recv_time = Time::time();
    ReadJson(json, *buff, "a buff");
    creature.buffs().AddBuffer(buff);
    return buff->buff_handle;
}

// ---- what scripts are notified of

static entityscriptoptions& Options(int entityType) {
    entityscriptoptions* options = CommonConfigModel::GetEntityscriptoptions(entityType);
    if (!options) throw BadArgument(fmt::format("there are no script options for entities of kind {}", entityType));
    TableOf<entityscriptoptions>().LetStay(entityType);
    return *options;
}

void EntityBuffInterface::SetEntityDataControl(int entityType, const std::optional<std::vector<int>>& totable,
                                               const std::optional<std::vector<int>>& change) {
    entityscriptoptions& options = Options(entityType);
    if (totable) {
        options.totable_options = *totable;
        withAttributeList_.insert(entityType);
    }
    options.SetAttrChangeLuaEvent(change);
}

void EntityBuffInterface::SetEntityBuffControl(int entityType, const Ids& buff_lua_should_care_lookup,
                                               const Ids& buff_effect_lua_should_care_lookup,
                                               const Ids& buff_groupId_lua_should_care_lookup) {
    entityscriptoptions& options = Options(entityType);
    const auto add = [](entityscriptoptions::Lookup& lookup, const Ids& ids) {
        if (!ids) return;  // nil adds nothing
        if (!lookup) lookup.emplace();
        lookup->insert(ids->begin(), ids->end());
    };
    add(options.buff_lua_should_care_lookup, buff_lua_should_care_lookup);
    add(options.buff_effect_lua_should_care_lookup, buff_effect_lua_should_care_lookup);
    add(options.buff_groupId_lua_should_care_lookup, buff_groupId_lua_should_care_lookup);
}

}  // namespace client
